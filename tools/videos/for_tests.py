"""A clip for tests: two seconds in which each frame is a little brighter than the last, with a low and a high tone."""

VIDEOS = {
    "Test/Count.mp4": [
        "-f", "lavfi", "-i", "color=black:s=64x96:r=20:d=2,format=yuv420p,geq=lum='16+5*N':cb=128:cr=128",
        "-f", "lavfi", "-i", "sine=440:r=44100:d=2", "-f", "lavfi", "-i", "sine=880:r=44100:d=2",
        "-map", "0", "-map", "1", "-map", "2", "-crf", "12", "-g", "30",
    ],
}
