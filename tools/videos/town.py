"""The looping backdrop of the town."""

from toolkit import glow, over, wave


def town():
    lamps = [(258, 527), (382, 532), (388, 662), (250, 737), (260, 977), (382, 977)]
    lights = [glow(150, (255, 200, 90), f"0.45+0.2*{wave(2, i / 6)}", x, y) for i, (x, y) in enumerate(lamps)]
    lights.append(glow(190, (200, 110, 255), f"0.45+0.35*{wave(2)}", 492, 358))  # the altar's crystal
    lights.append(glow(210, (255, 140, 50), f"0.5+0.15*{wave(11)}+0.15*{wave(17)}", 95, 890))  # the forge
    for i in range(3):  # smoke above its chimney
        risen = f"mod(T/3+{i / 3:.3f},1)"
        lights.append(glow(76, (235, 230, 240), f"0.8*sin(PI*{risen})", f"186+70*{risen}", f"706-76*{risen}"))
    for i in range(8):  # fireflies
        x, y = 60 + 74 * i, 480 + 97 * (i * 5 % 8)
        lights.append(glow(26, (255, 250, 180), f"0.6+0.4*{wave(4 + i % 3, i / 8)}",
                           f"{x}+40*{wave(1, i / 8)}", f"{y}+30*{wave(2, i / 5)}"))
    return over("Sprites/Background/Bg_Town@half.png", lights)


VIDEOS = {"UI/Bg_Town.mp4": town()}
