"""The roster's videos: the rank panel's backdrop, and the living portrait and cut-in of Seravine's skin."""

from cutins import cutin, records
from toolkit import RATE, SECONDS, glow, over, wave


def motes(count, colour, bottom, rise):
    """Sparks that float upward, spread over the picture's width."""
    lights = []
    for i in range(count):
        risen = f"mod(T/{SECONDS}+{i * 7 % count / count:.3f},1)"
        x = 630 * (i + 0.5) / count
        lights.append(glow(22 + 8 * (i % 3), colour, f"sin(PI*{risen})",
                           f"{x:.0f}+16*{wave(1 + i % 2, i / 5)}", f"{bottom - 60 * (i % 4)}-{rise}*{risen}"))
    return lights


def rank_hall():
    lights = [glow(560, (225, 215, 255), f"0.3+0.2*{wave(1)}", 315, 565)]  # the round window
    for i, x in enumerate((60, 570)):  # the braziers
        lights.append(glow(200, (255, 190, 90), f"0.5+0.15*{wave(11, i / 2)}+0.15*{wave(17, i / 3)}", x, 825))
    return over("Sprites/Background/Bg_Rank@half.png", lights + motes(14, (255, 230, 170), 900, 620))


def chimes():
    """A slow arpeggio over a quiet fifth. Every note has died away before the loop ends."""
    notes = [(0, 587), (0.75, 740), (1.5, 880), (2.25, 1175), (3, 988), (3.75, 880), (4.5, 740)]
    bells = [f"gte(t,{at})*0.14*sin(2*PI*{pitch}*t)*min(1,200*(t-{at}))*exp(-3*abs(t-{at}))" for at, pitch in notes]
    drone = f"(0.04*sin(2*PI*147*t)+0.03*sin(2*PI*220*t))*(0.7+0.3*sin(2*PI*t/{SECONDS}))"
    return "+".join([*bells, drone])


def living_portrait(picture):
    """The picture breathes and sways in drifting light, with a tune of its own."""
    zoom = f"1.05+0.025*sin(2*PI*in/{SECONDS * RATE})"
    sway = f"(iw-iw/zoom)*(0.5+0.35*cos(2*PI*in/{SECONDS * RATE}))"
    layers = [f"[0]zoompan=z='{zoom}':x='{sway}':y='(ih-ih/zoom)*0.45':d=1:s=630x1400:fps={RATE},format=yuv420p[v0]"]
    lights = [glow(520, (255, 244, 200), f"0.3+0.15*{wave(1)}", 110, 150), *motes(14, (255, 250, 220), 1150, 800)]
    for i, (source, place) in enumerate(lights):
        layers.append(f"{source}[l{i}];[v{i}][l{i}]overlay={place}[v{i + 1}]")
    return ["-loop", "1", "-framerate", str(RATE), "-t", str(SECONDS), "-i", picture,
            "-f", "lavfi", "-i", f"aevalsrc='{chimes()}':s=44100:d={SECONDS}",
            "-filter_complex", ";".join(layers), "-map", f"[v{len(lights)}]", "-map", "1:a", "-crf", "23"]


def skin_videos():
    videos = {}
    for skin in records("SkinConfigs"):
        portrait = skin["spritePath"].removeprefix("Assets/")
        if address := skin.get("videoPath"):
            videos[address.removeprefix("Assets/Videos/")] = living_portrait(portrait)
        if address := skin.get("spVideoPath"):
            picture = skin["spSpritePath"].removeprefix("Assets/")
            videos[address.removeprefix("Assets/Videos/")] = cutin(skin["skinName"], portrait, picture, "LightRain", 0x58C4B4)
    return videos


VIDEOS = {"UI/Bg_Rank.mp4": rank_hall(), **skin_videos()}
