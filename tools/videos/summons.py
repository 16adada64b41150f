"""The summons' videos: the tavern's door opens, and the temple's astrolabe turns, idly or to call the stars."""

from math import cos, sin, tau

from toolkit import RATE, SECONDS, bell, centred, glow, stacked, stills, thud, wave, with_sound

ART = "Sprites/UI/Summon/"
RAYS = "Sprites/UI/Fx_Rays.png"
HUB = (315, 525)  # of the astrolabe, in the video's pixels


def rush(start, seconds, x, y):
    """From `start` on the camera flies at a point, faster and faster."""
    zoom = f"1+3*pow(max(0,in/30-{start})/{seconds},3)"
    return f"zoompan=z='{zoom}':x='{x}-{x}/zoom':y='{y}-{y}/zoom':d=1:s=630x1400:fps=30"


def tavern_door():
    """Two knocks, the leaves swing open, light pours in, and the camera flies into it. It ends white."""
    knocks, opens, end = (0.3, 0.6), 0.95, 3
    opened = f"(1-pow(1-clip((t-{opens})/1.1,0,1),2))"
    rattle = "+".join(f"gte(t,{at})*0.05*exp(-9*abs(t-{at}))" for at in knocks)
    leaf = f"scale=w='trunc(150*(1-0.86*{opened}-({rattle})))':h=575:eval=frame"
    layers = [
        (f"[1]fade=in:st={opens}:d=0.5:alpha=1", "0:0"),
        ("[1]crop=40:570:295:305", "295:305"),  # what shines through the crack before that
        (f"[2]{leaf}", "165:300"),
        (f"[2]hflip,{leaf}", "x='465-w':y=300"),
        (f"[3]format=rgba,colorchannelmixer=gg=0.94:bb=0.7,rotate=0.5*t:c=none,scale=1300:1300,"
         f"fade=in:st={opens + 0.1}:d=1:alpha=1", centred(315, 600)),
    ]
    for i in range(16):  # sparks fly out of the doorway
        since, angle = f"max(0,T-{opens + 0.2 + 0.05 * (i * 7 % 16):.2f})", tau * i / 16
        layers.append(glow(30 + 12 * (i % 3), (255, 240, 170), f"min(1,6*{since})",
                           f"315+{380 * cos(angle):.0f}*{since}", f"600+{560 * sin(angle):.0f}*{since}"))
    graph = stacked("[0]null", layers) + f";[all]{rush(1.3, 1.7, 315, 600)},fade=out:st={end - 0.6}:d=0.5:c=white[v]"
    fanfare = [bell(opens + 0.2 * i, pitch) for i, pitch in enumerate((392, 494, 587, 784, 988, 1175, 1568))]
    pictures = ["Sprites/Background/Bg_SummonHuman@half.png", ART + "Tavern_Doorway@half.png",
                ART + "Tavern_Door@half.png", RAYS]
    return with_sound(pictures, end, graph, [*map(thud, knocks), *fanfare])


OBSERVATORY = [ART + "Observatory@half.png", ART + "Vortex@half.png", ART + "Astrolabe@half.png"]


def turning(vortex, ring):
    """The two layers of the astrolabe, at angles that are formulas of the time t."""
    return [(f"[{i}]format=rgba,rotate='{angle}':c=none", centred(*HUB)) for i, angle in ((1, vortex), (2, ring))]


def observatory_loop():
    layers = turning(f"-2*PI/3*t/{SECONDS}", f"PI/4*t/{SECONDS}")
    layers.append(glow(300, (230, 200, 255), f"0.35+0.2*{wave(2)}", *HUB))
    for i in range(12):  # stars twinkle
        layers.append(glow(26, (255, 250, 230), f"0.5+0.5*{wave(2 + i % 3, i / 7)}", 30 + 52 * i, 60 + 37 * (i * 5 % 6)))
    return [*stills(OBSERVATORY, RATE, SECONDS), "-filter_complex", stacked("[0]null", layers), "-map", "[all]",
            "-crf", "24"]


def call_the_stars():
    """The astrolabe spins up and draws in ten lights; the camera dives through it into the constellation's sky."""
    through, end = 2.9, 3.7
    layers = turning("-0.4*t-0.45*pow(t,3)", "0.15*t+0.2*pow(t,3)")
    for i in range(10):
        part = f"clip((T-{0.1 + 0.13 * i:.2f})/1.1,0,1)"
        radius, angle = f"620*(1-pow({part},1.5))", f"({tau * i * 3 / 10:.2f}+2.6*{part})"
        x, y = f"{HUB[0]}+{radius}*cos({angle})", f"{HUB[1]}+{radius}*sin({angle})"
        layers.append(glow(130, (190, 140, 255), f"min(1,5*{part})", x, y))
        layers.append(glow(56, (255, 255, 255), f"min(1,5*{part})", x, y))
    layers.append(("[3]format=rgba,colorchannelmixer=rr=0.9:gg=0.75,rotate=-0.9*t:c=none,scale=1200:1200,"
                   "fade=in:st=1.2:d=1.3:alpha=1", centred(*HUB)))
    graph = (stacked("[0]fps=30", layers) +
             f";[all]{rush(1.3, through - 1.3, *HUB)},fade=out:st={through - 0.35}:d=0.3:c=white[dive];"
             f"[4]format=rgba,fade=in:st={through}:d=0.6:alpha=1[sky];[dive][sky]overlay[v]")
    rising = f"lt(t,{through})*0.05*t*(sin(2*PI*(70*t+9*pow(t,3)))+0.5*sin(2*PI*(105*t+13.5*pow(t,3))))*min(1,30*({through}-t))"
    lights = [bell(1.2 + 0.13 * i, pitch, 0.07) for i, pitch in
              enumerate((440, 523, 587, 659, 784, 880, 1047, 1175, 1319, 1568))]
    chord = [bell(through, pitch, 0.09) for pitch in (440, 659, 880, 1109)]
    return with_sound([*OBSERVATORY, RAYS, ART + "Constellation@half.png"], end, graph,
                      [rising, *lights, thud(through), *chord])


VIDEOS = {
    "UI/Summon_Human.mp4": tavern_door(),
    "UI/Bg_SummonChaos.mp4": observatory_loop(),
    "UI/Summon_Chaos.mp4": call_the_stars(),
}
