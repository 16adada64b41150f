"""Helpers shared by the video recipes in this folder."""

SECONDS = 6  # length of a loop; every motion in it repeats a whole number of times
RATE = 20


def wave(times, phase=0.0):
    """Swings between -1 and 1 that many times in a loop."""
    return f"sin(2*PI*({times}*T/{SECONDS}+{phase}))"


def glow(size, colour, strength, x, y):
    """A soft spot of light around a place: pixels from the upper left corner, and formulas of the time T."""
    source = (f"color=black:s={size}x{size}:r={RATE}:d={SECONDS},format=rgba,"
              f"geq=r={colour[0]}:g={colour[1]}:b={colour[2]}:"
              f"a='255*({strength})*pow(max(0,1-hypot(X-W/2,Y-H/2)*2/W),2)'")
    return source, f"x='{x}-w/2':y='{y}-h/2'".replace("T", "t")


def over(picture, lights):
    """The picture in a loop, with lights upon it."""
    layers = ["[0]format=yuv420p[v0]"]
    for i, (source, place) in enumerate(lights):
        layers.append(f"{source}[l{i}];[v{i}][l{i}]overlay={place}[v{i + 1}]")
    return ["-loop", "1", "-framerate", str(RATE), "-t", str(SECONDS), "-i", picture,
            "-filter_complex", ";".join(layers), "-map", f"[v{len(lights)}]", "-crf", "24"]
