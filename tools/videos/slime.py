"""The slime adventure's videos: the hub's looping backdrop, the intro, and the demon host's invitation.

They are 630 × 1400. Places are pixels from the upper left corner, and formulas of the shot's time t.
"""

from toolkit import RATE, SECONDS

STORY_RATE = 30
VILLAGE = "Background/Bg_SlimeAdventure"
FIGURES = "Character/Human_Monster/"
# On the village green, from back to front: who, where it stands, and how wide it is.
VILLAGERS = [("BlackSlime", 232, 606, 92), ("LightSlime", 400, 606, 92), ("GreenSlime", 100, 648, 112),
             ("PurpleSlime", 532, 648, 112), ("RedSlime", 182, 712, 128), ("BlueSlime", 450, 712, 128),
             ("Slime", 316, 716, 150)]
HOSTS = ["Strength", "Intelligence", "Constitution", "Tenacity", "Agility", "Luck"]


def ramp(start, seconds):
    """Rises from 0 to 1."""
    return f"clip((t-{start:.2f})/{seconds},0,1)"


def pop(start, seconds=0.4):
    """Rises from 0 to 1, and overshoots on the way."""
    rest = f"({ramp(start, seconds)}-1)"
    return f"(1+2.7*pow({rest},3)+1.7*pow({rest},2))"


class Shot:
    """A backdrop with layers upon it, the later ones on top."""

    def __init__(self, backdrop, seconds):
        self.backdrop, self.seconds, self.layers = backdrop, seconds, []

    def sprite(self, picture, x, y, width, squash="0", shown="1"):
        """Stands on (x, y). A positive squash makes it wider and flatter."""
        size = f"w='max(2,({width})*(1+{squash}))':h='max(2,({width})*ih/iw*(1-{squash}))'"
        self.layers.append((picture, f"scale={size}:eval=frame",
                            f"overlay=x='{x}-w/2':y='{y}-h':format=yuv444:enable='{shown}'"))

    def hopper(self, name, x, y, width, period=0.75, phase=0.0, fall="0", shown="1"):
        """A slime that hops above its shadow. `fall` lifts it further."""
        air = f"abs(sin(PI*(t/{period}+{phase:.2f})))"
        self.sprite("UI/Fx_Shadow", x, f"{y}+0.1*({width})", f"({width})*(1.1-0.3*{air})", shown=shown)
        self.sprite(FIGURES + name, x, f"{y}-0.3*({width})*{air}-{fall}", width, f"(0.2*pow(1-{air},3)-0.04)", shown)

    def text(self, words, start, end=99, y=1040, size=40, colour="0xfff6e4"):
        self.layers.append((None, None, (
            f"drawtext=font='LXGW WenKai':text={words}:fontsize={size}:fontcolor={colour}:borderw={size // 11}:"
            f"bordercolor=0x1a1024:x=(w-tw)/2:y='{y}+24*(1-{pop(start)})':alpha='{ramp(start, 0.2)}':"
            f"enable='between(t,{start},{end})'")))

    def board(self, y):
        """A dark band behind two lines of text, the second of which is at y."""
        self.layers.append((None, None, f"drawbox=y={y - 96}:h=160:c=0x1a1024@0.55:t=fill"))

    def bubbles(self):
        for i, x in enumerate([50, 150, 270, 380, 490, 585]):
            risen = f"mod(t/{SECONDS}+{i * 0.37:.2f},1)"
            self.sprite("UI/Slime/Hub/Bubble", f"{x}+16*sin(4*PI*{risen}+{i})", f"640-420*{risen}",
                        f"{24 + 8 * (i % 3)}*min(1,5*sin(PI*{risen}))")


def film(shots, rate, sound=None):
    """ffmpeg's arguments for the shots in a row. A film with sound is a story, whose shots fade through white."""
    inputs, graph = [], []

    def still(picture, seconds):
        inputs.extend(["-framerate", str(rate), "-i", f"Sprites/{picture}@half.png"])
        return f"[{len(inputs) // 4 - 1}]loop={round(seconds * rate) - 1}:1,setpts=N/{rate}/TB"

    for s, shot in enumerate(shots):
        graph.append(f"{still(shot.backdrop, shot.seconds)},format=yuv444p[s{s}_0]")
        for i, (picture, prepare, apply) in enumerate(shot.layers):
            if picture:
                graph.append(f"{still(picture, shot.seconds)},format=yuva444p,{prepare}[p{s}_{i}]")
            graph.append(f"[s{s}_{i}]" + (f"[p{s}_{i}]" if picture else "") + f"{apply}[s{s}_{i + 1}]")
        fades = f"fade=in:d=0.25:c=white,fade=out:st={shot.seconds - 0.25}:d=0.25:c=white," if sound else ""
        graph.append(f"[s{s}_{len(shot.layers)}]{fades}format=yuv420p,setsar=1[shot{s}]")
    graph.append("".join(f"[shot{s}]" for s in range(len(shots))) + f"concat={len(shots)}[v]")
    if sound:
        seconds = sum(shot.seconds for shot in shots)
        graph.append(f"aevalsrc='{sound}':s=44100:d={seconds},afade=out:st={seconds - 0.6}:d=0.6[a]")
    return [*inputs, "-filter_complex", ";".join(graph), "-map", "[v]", *(["-map", "[a]"] if sound else []),
            "-r", str(rate), "-crf", "24"]


# --- Sound


def voice(notes, beat, volume, decay):
    """A plucked tune that repeats. Notes are semitones above middle C."""
    pitch = "+".join(f"{note}*eq(ld(0),{i})" for i, note in enumerate(notes))
    return (f"(st(0,mod(floor(t/{beat}),{len(notes)}));st(1,mod(t,{beat}));st(2,2*PI*261.63*pow(2,({pitch})/12)*ld(1));"
            f"{volume}*(sin(ld(2))+0.3*sin(3*ld(2)))*exp(-{decay}*ld(1))*min(1,200*ld(1))*min(1,60*({beat}-ld(1))))")


def boings(times):
    return "+".join(f"if(between(t,{at:.2f},{at + 0.4:.2f}),st(3,t-{at:.2f});"
                    "0.25*sin(2*PI*(160+900*ld(3))*ld(3))*exp(-14*ld(3)))" for at in times)


# --- The videos


def backdrop():
    village = Shot(VILLAGE, SECONDS)
    village.bubbles()
    for i, villager in enumerate(VILLAGERS):
        village.hopper(*villager, period=SECONDS / (5 + i % 3), phase=i * 0.3)
    return film([village], RATE)


def intro():
    village = Shot(VILLAGE, 3.6)
    village.bubbles()
    landings = [0.6 + 0.22 * i for i in range(len(VILLAGERS))]
    for landing, villager in zip(landings, VILLAGERS):
        start = landing - 0.45
        village.hopper(*villager, phase=-landing / 0.75, fall=f"760*(1-pow({ramp(start, 0.45)},2))",
                       shown=f"gte(t,{start:.2f})")
    village.board(930)
    village.text("彩虹的尽头，住着七只史莱姆。", 0.4, y=860)
    village.text("大家都说，它们是最弱的魔物。", 1.8, y=930)

    meal = Shot("Background/Bg_GrassLandBattle", 3.8)
    leap, gulp = ramp(1.0, 0.5), ramp(1.5, 0.3)
    meal.sprite(FIGURES + "Wolf", "440+3*sin(40*t)", 700, f"290*(1-{gulp})", shown="lt(t,1.8)")
    meal.sprite("UI/Fx_Rays", 400, f"590+280*{pop(1.9)}", f"560*{pop(1.9)}", shown="gte(t,1.9)")
    meal.hopper("Slime", f"140+260*{leap}", 710, f"150+140*{pop(1.5, 0.6)}", phase=-2, fall=f"240*sin(PI*{leap})")
    meal.text("啊呜！", 1.5, 2.4, y=230, size=72, colour="0xffd24a")
    meal.text("学会了新技能！", 2.4, y=230, size=64, colour="0xffd24a")
    meal.text("可是，只要吞下对手——", 0.3, y=960)
    meal.text("对手的本领，就归自己啦！", 1.9, y=1030)

    road = Shot("Background/Bg_GrassLand", 3.6)
    for i, (name, x, y, width) in enumerate(VILLAGERS):
        near = f"(0.7+0.42*{ramp(0, 3.6)})"
        road.hopper(name, f"315+{x - 315}*{near}", f"450+{(y - 330) * 1.6:.0f}*{near}", f"{width * 1.2:.0f}*{near}",
                    period=0.5, phase=i * 0.3)
    road.sprite("UI/Slime/Hub/Banner", 315, f"290+84*{pop(0.5)}", f"560*{pop(0.5)}", shown="gte(t,0.5)")
    road.text("史莱姆大冒险", 0.8, y=242, size=74)
    road.text("出发！向最强的魔物前进！", 1.4, y=1190, size=44)

    tune = voice([12, 16, 19, 16, 21, 19, 16, 19, 17, 21, 24, 21, 19, 16, 14, 19], 0.25, 0.16, 9)
    bass = voice([-12, -5, -12, -5, -7, 0, -5, -1], 0.5, 0.18, 5)
    return film([village, meal, road], STORY_RATE, f"{tune}+{bass}+{boings([*landings, 4.6, 5.1, 7.9])}")


def invitation():
    entrance = Shot("Background/Bg_SlimeShowdown", 4.2)
    entrance.sprite("UI/Fx_Rays", 315, f"480+340*{pop(0.5)}", f"680*{pop(0.5)}", shown="gte(t,0.5)")
    entrance.sprite(FIGURES + "DemonHost", 315, 702, f"360*{pop(0.6, 0.5)}", "0.015*sin(5*t)", "gte(t,0.6)")
    for i, (name, x) in enumerate([("RedSlime", 150), ("BlueSlime", 480), ("Slime", 315)]):
        entrance.hopper(name, x, 900, 130, phase=i * 0.3)
    entrance.text("精彩，精彩！小家伙们，", 1.0, y=960)
    entrance.text("刚才那一场，不过是热身罢了。", 2.3, y=1026)

    trials = Shot("Background/Bg_SlimeTrial", 4.8)
    places = [(88, 800), (160, 590), (240, 380), (390, 380), (470, 590), (542, 800)]
    entrances = [0.4 + 0.25 * i for i in range(len(HOSTS))]
    for i, (host, (x, y), start) in enumerate(zip(HOSTS, places, entrances)):
        out = pop(start)
        trials.sprite(f"{FIGURES}DemonHost_{host}", f"315+{x - 315}*{out}", f"640+{y - 640}*{out}+8*sin(4*t+{i})",
                      f"160*{out}", shown=f"gte(t,{start})")
    trials.sprite(FIGURES + "DemonHost", 315, 702, 250, "0.015*sin(5*t)")
    trials.text("力 · 智 · 体 · 韧 · 敏 · 幸", 0.5, y=860, size=46, colour="0xffd24a")
    trials.text("闯过我的六项考验，", 1.8, y=950)
    trials.text("再来与我一决胜负吧！", 2.8, y=1016)

    tune = voice([9, 12, 16, 15, 16, 12, 9, 12, 8, 11, 16, 15, 16, 14, 12, 11], 0.22, 0.15, 10)
    bass = voice([-15, -8, -15, -8, -20, -8, -16, -8], 0.44, 0.2, 6)
    return film([entrance, trials], STORY_RATE, f"{tune}+{bass}+{boings([0.6, *(4.2 + at for at in entrances)])}")


VIDEOS = {"UI/Bg_SlimeAdventure.mp4": backdrop(), "Story/Story_SlimeAdventure.mp4": intro(),
          "Story/Story_DemonHostTest.mp4": invitation()}
