"""The videos of the prologue and the stories, staged with the game's own drawings, effects and sounds.

Times are seconds. Places are pixels of the 630 x 1400 picture from its upper left corner, or formulas of the time t.
"""

FPS = 30
FIGHTER = "Character/Human_Monster/"
SILHOUETTE = "colorchannelmixer=rr=0.1:gg=0.05:bb=0.14"


def part(start, end):
    """Rises evenly from 0 to 1."""
    return f"clip((t-{start})/{end - start:.2f},0,1)"


def glide(a, b, start, end):
    """From a to b, slowing down."""
    return f"({a}+({b - a})*(1-pow(1-{part(start, end)},3)))"


def rush(a, b, start, end):
    """From a to b, speeding up."""
    return f"({a}+({b - a})*pow({part(start, end)},2))"


def hover(height=8):
    return f"{height}*sin(3*t)"


class Film:
    """Layers lie over each other in the order in which they are added."""

    def __init__(self, backdrop, seconds):
        self.seconds = seconds
        self.inputs, self.graph, self.sounds, self.shakes = [], [], [], ["0"]
        self.layers = 0
        self.graph.append(f"{self.still(backdrop + '@half', 'null')},format=yuv420p[v0]")

    def read(self, *arguments):
        self.inputs += arguments
        return f"[{self.inputs.count('-i') - 1}]"

    def still(self, picture, look):
        source = self.read("-framerate", str(FPS), "-i", f"Sprites/{picture}.png")
        return f"{source}format=rgba,{look},loop={round(self.seconds * FPS)}:1,setpts=N/{FPS}/TB"

    def lay(self, source, place):
        below, self.layers = self.layers, self.layers + 1
        self.graph.append(f"{source}[l{below}];[v{below}][l{below}]overlay={place}[v{self.layers}]")

    def put(self, picture, height, x, y, start=0, end=None, fade=(0, 0), look="null", zoom=None):
        """A picture around its centre. It fades in from `start` and out until `end`; `zoom` is a formula."""
        end = end or self.seconds + 1
        filters = [self.still(picture, f"scale=-2:{height},{look}")]
        if fade[0]:
            filters.append(f"fade=in:st={start}:d={fade[0]}:alpha=1")
        if fade[1]:
            filters.append(f"fade=out:st={end - fade[1]:.2f}:d={fade[1]}:alpha=1")
        if zoom:
            filters.append(f"scale=w=-2:h='trunc({height}*({zoom})/2)*2':eval=frame")
        self.lay(",".join(filters), f"x='{x}-w/2':y='{y}-h/2':enable='between(t,{start},{end})'")

    def scene(self, picture, start, end=None, fade=(0, 0), zoom=None):
        self.put(picture + "@half", 1400, 315, 700, start, end, fade, zoom=zoom)

    def veil(self, colour, start, end=None, fade=(0, 0)):
        end = end or self.seconds + 1
        self.lay(f"color={colour}:s=630x1400:r={FPS}:d={self.seconds},format=yuva420p,"
                 f"fade=in:st={start}:d={max(fade[0], 0.01)}:alpha=1,"
                 f"fade=out:st={end - fade[1]:.2f}:d={max(fade[1], 0.01)}:alpha=1",
                 f"enable='between(t,{start},{end})'")

    def effect(self, name, at, x, y, width, rate=16):
        frames = self.read("-framerate", str(rate), "-start_number", "1", "-i", f"Sprites/Effect/{name}_%d.png")
        self.lay(f"{frames}scale={width}:-2,setpts=PTS-STARTPTS+{at}/TB",
                 f"x='{x}-w/2':y='{y}-h/2':eof_action=pass:enable='gte(t,{at})'")

    def sound(self, name, at):
        label = f"[s{len(self.sounds)}]"
        self.graph.append(f"{self.read('-i', f'Audio/Sound/{name}.ogg')}adelay={round(at * 1000)}:all=1{label}")
        self.sounds.append(label)

    def impact(self, at, sound, colour="white@0.8"):
        """A flash, a shake and a sound."""
        self.veil(colour, at, at + 0.22, (0, 0.2))
        self.shakes.append(f"gte(t,{at})*exp(-6*abs(t-{at}))")
        self.sound(sound, at)

    def cutin(self, name, start, end):
        self.veil("0x0c0612@0.7", start, end, (0.1, 0.1))
        self.put("UI/Cutin/Speedline@half", 1400, 315, 700, start, end, look="colorchannelmixer=aa=0.4")
        self.put(f"Character/SP/SP_{name}", 680, f"{glide(1100, 325, start, start + 0.25)}-16*(t-{start})", 680,
                 start, end, (0, 0.1))
        self.sound("SpSkill", start)

    def arguments(self):
        shake = f"min(1,{'+'.join(self.shakes)})"
        graph = [*self.graph,
                 f"[v{self.layers}]scale=662:1470,crop=630:1400:'16+15*{shake}*sin(70*t)':'35+24*{shake}*cos(55*t)'[v]",
                 f"{''.join(self.sounds)}amix={len(self.sounds)}:normalize=0,"
                 f"alimiter=level=0,apad=whole_dur={self.seconds}[a]"]
        return [*self.inputs, "-filter_complex", ";".join(graph), "-map", "[v]", "-map", "[a]", "-t", str(self.seconds),
                "-crf", "24"]


KNIGHT, SIREN = FIGHTER + "SilverDragonKnight", FIGHTER + "SerpentSiren"
MAO = "Character/Story/Mao"


def prologue_battle():
    """The knight cuts down two demons and their master. Then the black sun rises, and somebody stands before it."""
    film = Film("Background/Bg_BurningTown", 7.6)
    film.scene("Character/Story/BloodSky", 4.5, fade=(1.2, 0))
    film.put("UI/Fx_Glow", 760, 315, 430, 5.1, fade=(0.7, 0), look="colorchannelmixer=gg=0.25:bb=0.3")
    film.put(MAO, 470, 315, glide(470, 430, 5.3, 7), 5.3, fade=(0.9, 0), look=SILHOUETTE)
    for name, x, y, hit, away in (("EvilEyeMage", 315, 520, 3.5, 0), ("Demon", 130, 720, 1.0, -600),
                                  ("Demon", 500, 760, 1.6, 600)):
        film.put(FIGHTER + name, 400, glide(x, x + away, hit, hit + 1), f"{glide(y, y - 260, hit, hit + 1)}+{hover()}",
                 end=hit + 0.6, fade=(0, 0.5))
    x = f"{glide(900, 420, 0.1, 0.6)}+{glide(0, -230, 0.85, 1.05)}+{glide(0, 290, 1.45, 1.65)}+{glide(0, -165, 2, 2.3)}"
    y = f"1080+{glide(0, -200, 0.85, 1.05)}+{glide(0, 180, 2, 2.3)}+{hover(5)}"
    film.put(KNIGHT, 520, x, y)
    film.sound("CryDemon", 0.1)
    for at, x, y in ((1.0, 130, 720), (1.6, 500, 760)):
        film.effect("Slash", at - 0.05, x, y, 560, 20)
        film.impact(at, "Sound_Slash", "white@0.5")
    film.cutin("SilverDragonDescent", 2.3, 3.35)
    film.effect("Beam", 3.3, 315, 460, 900)
    film.effect("HitLight", 3.5, 315, 520, 900)
    film.impact(3.5, "Sound_DragonL")
    film.impact(4.7, "Sound_Quake", "0xa81c38@0.5")
    film.sound("Sound_Dark", 5.6)
    film.veil("0x0c0612", 6.8, fade=(0.7, 0))
    return film.arguments()


def mao_strikes():
    """The knight leaps at him and is swept away by one wave of his hand. It ends on his eyes."""
    film = Film("Character/Story/BloodSky", 5)
    film.put(MAO, 830, 315, 595, zoom=f"1-0.2*{glide(0, 1, 0.2, 1)}")
    film.put("Character/Story/Eclipse", 420, 110, 520, 0.3, 2, (0.3, 0), zoom=rush(0.25, 1, 0.3, 1.9))
    film.sound("Sound_Dark", 0.3)
    film.put(KNIGHT, 460, f"{glide(900, 450, 0.9, 1.7)}+{rush(0, 620, 2.2, 2.9)}",
             f"{glide(1400, 960, 0.9, 1.7)}+{rush(0, 640, 2.2, 2.9)}", 0.9, 3)
    film.sound("CryWoman", 1)
    film.effect("Slash", 1.5, 330, 700, 480, 22)
    film.sound("Sound_Shield", 1.6)
    film.put("Character/Story/Eclipse", 420, rush(110, 450, 2, 2.2), rush(520, 960, 2, 2.2), 2, 2.3)
    film.effect("DarkWave", 2.15, 315, 900, 1100, 12)
    film.effect("HitDark", 2.2, 450, 960, 900)
    film.impact(2.2, "Sound_Cannon", "0xff3050@0.85")
    film.sound("Sound_FemaleHurt", 2.35)
    film.scene("Character/SP/Sp_MaoFace", 3.2, fade=(0.5, 0), zoom=f"1+0.16*{part(3.2, 5)}")
    film.sound("Sound_Quake", 3.3)
    return film.arguments()


def phoenix_arrives():
    """A fire falls from the sky and burns the treant to ashes. The phoenix warrior comes down in its place."""
    film = Film("Character/Story/DeepForest", 6.2)
    treant = FIGHTER + "AncientTreant"
    film.put(treant, 640, f"315+{hover(6)}", 720, end=2.4, fade=(0, 0.5))
    film.sound("Sound_Giant", 0.1)
    film.veil("0xff6a2c@0.3", 0.7, fade=(1, 0))
    film.put(treant, 640, f"315+{hover(6)}", 720, 1.6, 3.2, (0.4, 0.7), SILHOUETTE)
    for height, tint in ((900, "gg=0.45:bb=0.1"), (420, "bb=0.7")):
        film.put("UI/Fx_Glow", height, rush(640, 315, 0.7, 1.5), rush(-300, 700, 0.7, 1.5), 0.7, 1.55,
                 look=f"colorchannelmixer={tint}")
    film.sound("Sound_Fireball", 0.9)
    film.effect("Explosion", 1.5, 315, 700, 1000)
    for at in (1.7, 2.2):
        film.effect("FlameWave", at, 315, 800, 900, 13)
    film.impact(1.5, "Sound_Cannon", "0xffe0a0")
    film.sound("Sound_FireWall", 1.8)
    film.put("UI/Fx_Rays", 1200, 315, 660, 3, fade=(0.8, 0), look="colorchannelmixer=gg=0.7:bb=0.3")
    film.put(FIGHTER + "PhoenixWarrior", 640, 315, f"{glide(-340, 700, 2.8, 3.9)}+{hover()}", 2.8)
    film.sound("CryBird", 3)
    film.cutin("PhoenixWarrior", 4.3, 5.5)
    return film.arguments()


def siren_arrives():
    """The beaten queen fades. A shadow rises from violet fog, and becomes the siren."""
    film = Film("Background/Bg_DeathForest", 6)
    film.put(FIGHTER + "RedSnakeQueen", 560, "315+5*sin(40*t)", rush(760, 840, 0.3, 1.4), end=1.4, fade=(0, 0.9))
    film.sound("EnemyDeath", 0.3)
    film.veil("0x2a0c4a@0.6", 0.9, fade=(1, 0))
    film.put("UI/Fx_Glow", 1200, 315, 720, 1.5, fade=(1.2, 0), look="colorchannelmixer=rr=0.8:gg=0.3:bb=0.9")
    rising = f"{glide(900, 720, 1.6, 3.1)}+{hover()}"
    film.put(SIREN, 660, 315, rising, 1.6, 3.2, (0.9, 0), SILHOUETTE)
    film.put(SIREN, 660, 315, rising, 3.1)
    for at in (1.4, 2.2):
        film.effect("DarkWave", at, 315, 900, 900, 11)
    film.sound("Sound_Dark", 1.4)
    film.sound("Sound_Hiss", 2.3)
    film.impact(3.1, "Sound_Teleport", "0xcc4de6@0.85")
    film.cutin("SerpentSiren", 4, 5.3)
    return film.arguments()


def knight_rescues():
    """The siren gathers her last blow. The knight comes down in front of the party and throws her back."""
    film = Film("Background/Bg_DeathForest", 5.8)
    film.veil("0x2a0c4a@0.55", 0, 2.6, (0, 0.8))
    film.put(SIREN, 620, glide(315, 170, 1.7, 2.3), f"{glide(680, 480, 1.7, 2.3)}+{hover()}",
             zoom=f"{rush(0.9, 1.15, 0, 1.6)}*{glide(1, 0.6, 1.7, 2.3)}")
    film.put("UI/Fx_Glow", 900, 315, 900, 0.3, 1.7, (0.3, 0), "colorchannelmixer=rr=0.8:gg=0.2:bb=0.9",
             rush(0.3, 1.3, 0.3, 1.7))
    film.sound("Sound_Hiss", 0.1)
    film.effect("DarkWave", 0.7, 315, 950, 1000, 11)
    film.sound("Sound_Dark", 0.7)
    film.put("UI/Fx_Rays", 1100, 370, 900, 1.7, fade=(0.4, 0), look="colorchannelmixer=rr=0.8:gg=0.9:aa=0.8")
    film.put(KNIGHT, 620, 370, f"{rush(-340, 930, 1.35, 1.7)}+{hover(4)}", 1.35)
    film.effect("LightRain", 1.5, 315, 800, 1000, 13)
    film.impact(1.7, "Sound_DragonL", "white")
    film.effect("Slash", 2.75, 190, 500, 560, 20)
    film.impact(2.8, "Sound_Slash", "white@0.5")
    film.cutin("SilverDragonDescent", 3.7, 5)
    return film.arguments()


VIDEOS = {
    "UI/Prologue_Battle.mp4": prologue_battle(),
    "Character/SP/SP_Mao.mp4": mao_strikes(),
    "Story/Story_PhoneixWarrior.mp4": phoenix_arrives(),
    "Story/Story_SerpentSiren.mp4": siren_arrives(),
    "Story/Story_SilverDragonKnight.mp4": knight_rescues(),
}
