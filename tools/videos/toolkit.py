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


def stills(pictures, rate, seconds):
    return [argument for path in pictures
            for argument in ("-loop", "1", "-framerate", str(rate), "-t", str(seconds), "-i", path)]


def stacked(first, layers):
    """Filters that lay each (source, overlay options) over the stream `first`. The result is [all]."""
    filters = [f"{first}[v0]"]
    for i, (source, options) in enumerate(layers):
        filters.append(f"{source}[l{i}];[v{i}][l{i}]overlay={options}[v{i + 1}]")
    return ";".join(filters) + f";[v{len(layers)}]null[all]"


def centred(x, y):
    return f"x='{x}-w/2':y='{y}-h/2'"


def bell(at, pitch, volume=0.12):
    return f"gte(t,{at:.2f})*{volume}*(sin(2*PI*{pitch}*t)+0.3*sin(4*PI*{pitch}*t))*min(1,200*(t-{at:.2f}))*exp(-3*abs(t-{at:.2f}))"


def thud(at, volume=0.5):
    return f"gte(t,{at})*{volume}*sin(2*PI*(90*(t-{at})-30*pow(t-{at},2)))*exp(-9*abs(t-{at}))"


def with_sound(pictures, seconds, graph, sounds):
    sound = f"aevalsrc='({'+'.join(sounds)})*min(1,8*({seconds}-t))':s=44100:d={seconds}"
    return [*stills(pictures, 30, seconds), "-f", "lavfi", "-i", sound, "-filter_complex", graph,
            "-map", "[v]", "-map", f"{len(pictures)}:a", "-t", str(seconds), "-crf", "23"]
