"""The looping backdrop of the town: Bg_Town at half size, with what flickers and moves. Places are its pixels."""

from toolkit import SECONDS, glow, over, wave

# ffmpeg's inputs 1, 2 and 3; input 0 is the town.
FIGURES = ["Character/Human_Monster/Slime", "Background/Town/Ducks", "Background/Town/SkyLantern"]


def cycle(times, phase=0.0):
    """Rises from 0 to 1 that many times in a loop."""
    return f"mod({times}*T/{SECONDS}+{phase:.3f},1)"


def figure(source, x, y):
    """A picture around a place. Full chroma lets it move by single pixels."""
    return source, f"x='{x}-w/2':y='{y}-h/2'".replace("T", "t") + ":format=yuv444"


def flames():
    lanterns = [(249, 1208), (381, 1208), (311, 607), (372, 458), (157, 979), (263, 362), (457, 362)]
    return [glow(90, (255, 205, 110), f"0.35+0.2*{wave(3 + i % 3, i / 7)}", x, y) for i, (x, y) in enumerate(lanterns)]


def magic():
    return [glow(170, (220, 150, 255), f"0.35+0.3*{wave(2)}", 102, 370),  # the altar's crystal
            glow(130, (200, 240, 255), f"0.4+0.35*{wave(1, 0.3)}", 360, 198)]  # the temple's star


def forge():
    fire = [glow(170, (255, 170, 60), f"0.4+0.15*{wave(11)}+0.15*{wave(17)}", 82, 900)]
    flown = cycle(5)
    return fire + [glow(14, (255, 240, 170), f"1-{flown}", f"192+{aside}*{flown}", f"912-{up}*sin(2.2*{flown})")
                   for aside, up in [(-34, 26), (-12, 44), (20, 34)]]


def smoke(x, y):
    return [glow(84, (215, 195, 225), f"0.75*sin(PI*{risen})", f"{x}+30*{risen}*{risen}", f"{y}-90*{risen}")
            for risen in (cycle(1, i / 4) for i in range(4))]


def fireflies():
    haunts = [(200, 745), (420, 560), (30, 1000), (590, 510), (230, 430), (300, 1010), (600, 990), (40, 660)]
    return [glow(20, (255, 250, 180), f"0.6+0.4*{wave(3 + i % 3, i / 8)}",
                 f"{x}+26*{wave(1, i / 8)}", f"{y}+16*{wave(2, i / 5)}") for i, (x, y) in enumerate(haunts)]


def fountain():
    return [glow(18, (230, 250, 255), "0.9", 315 + aside, f"1048+38*{cycle(8, i / 4)}")
            for i, aside in enumerate([-39, 19, -19, 39])]


def sky_lanterns():
    """Each appears, rises and fades once in a loop."""
    lanterns = []
    for i, (x, y) in enumerate([(60, 300), (218, 310), (500, 270), (570, 220)]):
        risen = cycle(1, i * 0.37)
        fading = f"geq=r='r(X,Y)':g='g(X,Y)':b='b(X,Y)':a='alpha(X,Y)*min(1,2*sin(PI*{risen}))'"
        lanterns.append(figure(f"[3]format=rgba,{fading}", f"{x}+14*{risen}", f"{y}-70*{risen}"))
    return lanterns


def animals():
    return [figure("[1]scale=-1:32", f"315+30*{wave(1)}", f"1222-13*abs({wave(5)})"),
            figure("[2]null", f"510+18*{wave(1)}", f"1262+1.5*{wave(4)}")]


def town():
    lights = flames() + magic() + forge() + smoke(58, 694) + smoke(561, 672) + fireflies() + fountain()
    arguments = over("Sprites/Background/Bg_Town@half.png", lights + sky_lanterns() + animals())
    inputs_end = arguments.index("-filter_complex")
    looped = arguments[:inputs_end - 1]  # the options of the town's own input, up to its "-i"
    inputs = [word for name in FIGURES for word in (*looped, f"Sprites/{name}@half.png")]
    one_thread = ["-filter_complex_threads", "1"]  # the overlays are too small to share out
    return arguments[:inputs_end] + inputs + one_thread + arguments[inputs_end:]


VIDEOS = {"UI/Bg_Town.mp4": town()}
