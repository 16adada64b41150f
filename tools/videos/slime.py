"""The slime adventure's videos."""

from toolkit import glow, over, wave


def intro():
    lights = [glow(90, (190, 255, 170), f"0.5+0.4*{wave(2, i / 5)}", 75 + 120 * i, f"900+50*{wave(1, i / 3)}")
              for i in range(5)]
    return over("Sprites/Background/Bg_Town@half.png", lights)


VIDEOS = {"Story/Story_SlimeAdventure.mp4": intro()}
