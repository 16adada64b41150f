"""The slot's jackpot: three sixes slam down, treasure bursts out of them, and it buries the horrified nun."""

from toolkit import bell, centred, glow, stacked, thud, with_sound

ART = "Sprites/UI/Lucky666/"
PICTURES = [ART + "Jackpot_Sky@half.png", "Sprites/UI/Fx_Rays.png", "Sprites/UI/Icon_Six@half.png",
            ART + "Jackpot_Nun@half.png", ART + "Jackpot_Hoard@half.png",
            "Sprites/UI/Item/Item_ChaosCrystal.png", "Sprites/UI/Item/Item_Gold.png"]
SKY, RAYS, SIX, NUN, HOARD, CRYSTAL, GOLD = (f"[{i}]" for i in range(len(PICTURES)))
SLAMS, BURST, END = (0.35, 0.8, 1.25), 1.7, 5.2
SIXES_Y = 400  # in the video's pixels


def eased(start, seconds):
    """From 0 to 1, slowing down."""
    return f"(1-pow(1-clip((t-{start})/{seconds},0,1),3))"


def six(i):
    """Shrinks onto its place, and hops after the burst."""
    at = SLAMS[i]
    size = f"trunc(250*(1+2.5*pow(clip(({at}-t)/0.25,0,1),2)))"
    hop = f"gte(t,{BURST})*36*abs(sin(5*(t-{BURST})-{0.7 * i:.1f}))*min(1,4*(t-{BURST}))"
    return (f"{SIX}format=rgba,fade=in:st={at - 0.25:.2f}:d=0.15:alpha=1,scale=w='{size}':h='{size}':eval=frame",
            centred(125 + 190 * i, f"{SIXES_Y}-{hop}"))


def treasure(i):
    """Thrown up from behind the sixes, again and again."""
    start = BURST + 0.045 * i
    age = f"mod(t-{start:.2f},1.7)"
    size, sideways, upward = 64 + 14 * (i % 4), 46 * (i * 7 % 17 - 8), 500 + 90 * (i * 5 % 7)
    return (f"{GOLD if i % 3 == 2 else CRYSTAL}format=rgba,scale={size}:{size},"
            f"rotate={i % 5 - 2.5}*t:c=none:ow=1.2*iw:oh=1.2*ih",
            centred(f"315+{sideways}*{age}", f"{SIXES_Y}-{upward}*{age}+900*pow({age},2)") +
            f":enable='gte(t,{start:.2f})'")


def jackpot():
    layers = [(f"{RAYS}format=rgba,colorchannelmixer=gg=0.9:bb=0.5,rotate=0.6*t:c=none,scale=1700:1700,"
               f"fade=in:st={BURST - 0.1}:d=0.2:alpha=1", centred(315, SIXES_Y)),
              (f"{NUN}null", f"x='15+5*sin(50*t)':y='1400-800*{eased(BURST + 0.2, 0.6)}'")]
    layers += [treasure(i) for i in range(38)]
    layers.append((f"{HOARD}null", f"x=0:y='1400-350*{eased(BURST + 0.7, 3.5)}'"))
    layers += [glow(420, (255, 245, 200), f"gte(T,{at})*exp(-4*abs(T-{at}))", 125 + 190 * i, SIXES_Y)
               for i, at in enumerate(SLAMS)]
    layers += [six(i) for i in range(3)]
    layers.append((f"color=white:s=630x1400:r=30:d={END},format=rgba,fade=out:st={BURST}:d=0.45:alpha=1",
                   f"enable='between(t,{BURST},{BURST + 0.45})'"))
    shake = "+".join(f"gte(t,{at})*14*exp(-9*abs(t-{at}))" for at in (*SLAMS, BURST))
    graph = stacked(f"{SKY}null", layers) + f";[all]scale=658:1462,crop=630:1400:14:'31+({shake})*sin(60*t)'[v]"

    slams = [sound for at, pitch in zip(SLAMS, (523, 659, 784)) for sound in (thud(at), bell(at, pitch))]
    chord = [bell(BURST, pitch, 0.08) for pitch in (523, 659, 784, 1047)]
    coins = [bell(BURST + 0.2 + 0.11 * i, (1568, 2093, 1760, 2637, 1319)[i * 3 % 5], 0.04) for i in range(26)]
    return with_sound(PICTURES, END, graph, [*slams, thud(BURST), *chord, *coins])


VIDEOS = {"UI/Lucky666.mp4": jackpot()}
