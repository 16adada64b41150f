"""SP cut-in videos, one for each skill record whose "spVideoPath" lies in Assets/Videos/Character/SP/.

The title is the skill's name, the picture its "spSpritePath", the figure its owner's portrait, the burst its first
effect, and the backdrop takes the "color" on the root element of the picture's drawing.
"""

import json
import re
import xml.etree.ElementTree as xml
from pathlib import Path

REPO = Path(__file__).resolve().parents[2]
FOLDER = "Assets/Videos/Character/SP/"
DEFAULT_COLOUR = "#5a6be8"


def mix(colour, other, part):
    channels = (round((colour >> shift & 255) * (1 - part) + (other >> shift & 255) * part) for shift in (16, 8, 0))
    return "0x" + bytes(channels).hex()


def drawable(text):
    """Escapes a text for drawtext: once as an option's value, once for the filter graph."""
    return re.sub(r"([\\'\[\],;])", r"\\\1", re.sub(r"([\\':])", r"\\\1", text))


def cutin(title, portrait, picture, effect, colour):
    """The fighter rises, its picture rushes in, and the effect (a name, or None) bursts. Paths are below Assets/."""
    turn, burst, end = 0.85, 1.35, 2.3  # seconds
    since = f"max(0,t-{turn})"
    boom = "0.5*sin(2*PI*(95*u-24*u*u))*exp(-3.5*u)+0.25*(random(0)-0.5)*exp(-7*u)"
    sound = "+".join(f"gte(t,{at})*({boom.replace('u', f'(t-{at})')})" for at in (0, turn, burst))
    still = ["-loop", "1", "-framerate", "30", "-t", str(end)]
    pictures = ["Sprites/UI/Cutin/Speedline@half.png", portrait, picture]
    dark, light = mix(colour, 0x120A1C, 0.7), mix(colour, 0xFFFFFF, 0.35)
    flashes = ",".join(f"drawbox=c=white@{strength}:t=fill:enable='between(t,{at + start:.3f},{at + start + 0.045:.3f})'"
                       for at in (0, turn, burst) for start, strength in ((0, 0.9), (0.05, 0.45)))
    layers = [
        f"gradients=s=630x1400:r=30:d={end}:type=radial:c0={light}:c1={dark}:x0=315:y0=640:x1=315:y1=1380:speed=0.00001[air]",
        "[0]format=rgba,colorchannelmixer=aa=0.55,split[a][b];[b]hflip[c]",
        "[air][a]overlay=enable='lt(mod(t,0.14),0.07)'[v0];[v0][c]overlay=enable='gte(mod(t,0.14),0.07)'[v1]",
        "[1]scale=w='trunc(iw*(0.5+0.24*t)/2)*2':h=-2:eval=frame[figure]",
        f"[v1][figure]overlay=x='(W-w)/2':y='(H-h)/2+90-120*t':enable='lt(t,{turn})'[v2]",
        f"[4]scale=1500:-2,setpts=PTS-STARTPTS+{burst}/TB[effect];"
        f"[v2][effect]overlay=x='(W-w)/2':y='(H-h)/2':eof_action=pass:enable='gte(t,{burst})'[v3]"
        if effect else "[v2]null[v3]",
        f"[2]scale=w='trunc(iw*(0.46+0.06*{since})/2)*2':h=-2:eval=frame[picture]",
        f"[v3][picture]overlay=x='(W-w)/2+630*pow(max(0,1-{since}/0.12),2)':"
        f"y='(H-h)/2-30+12*sin(90*t)*exp(-7*{since})':enable='gte(t,{turn})'[v4]",
        f"[v4]format=rgb24,{flashes},drawtext=font='LXGW WenKai':text={drawable(title)}:expansion=none:"
        f"fontsize={min(92, 580 // len(title))}:fontcolor=0xffe3a3:borderw=6:"
        f"bordercolor=0x1a1024:x='(w-tw)/2-630*pow(max(0,1-(t-{turn})/0.2),2)':y=1040:enable='gte(t,{turn})',"
        "format=yuv420p[v]",
    ]
    inputs = [argument for path in pictures for argument in (*still, "-i", path)]
    inputs += ["-f", "lavfi", "-i", f"aevalsrc='{sound}':s=44100:d={end}"]
    if effect:
        inputs += ["-framerate", "14", "-start_number", "1", "-i", f"Sprites/Effect/{effect}_%d.png"]
    return [*inputs, "-filter_complex", ";".join(layers), "-map", "[v]", "-map", "3:a", "-t", str(end), "-crf", "23"]


def records(kind):
    for file in sorted((REPO / "Assets/Configs" / kind).rglob("*.json")):
        content = json.loads(file.read_text(encoding="utf-8"))
        yield from content if isinstance(content, list) else [content]


def first_effect(skill):
    names = (action["param"].split(",")[0] for action in skill.get("skillActions", [])
             if action["type"] in ("PlayEffect", "PlayRangeEffect"))
    return next((name for name in names if (REPO / f"art/Sprites/Effect/{name}.svg").exists()), None)


def of_skills():
    portraits = {}
    for fighter in records("CharacterConfigs"):
        for skill_id in fighter.get("skills", []):
            portraits.setdefault(skill_id, fighter.get("spritePath"))
    videos = {}
    for skill in records("SkillConfigs"):
        if not skill.get("spVideoPath", "").startswith(FOLDER):
            continue
        address = skill["spVideoPath"].removeprefix("Assets/Videos/")
        if address in videos or not skill.get("spSpritePath"):
            raise SystemExit(f"make_videos: {skill['skillId']} needs a video address of its own and an spSpritePath")
        picture = skill["spSpritePath"].removeprefix("Assets/")
        portrait = (portraits.get(skill["skillId"]) or picture).removeprefix("Assets/")
        colour = xml.parse((REPO / "art" / picture).with_suffix(".svg")).getroot().get("color", DEFAULT_COLOUR)
        videos[address] = cutin(skill["skillName"], portrait, picture, first_effect(skill), int(colour[1:], 16))
    return videos


VIDEOS = of_skills()
