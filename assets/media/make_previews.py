#!/usr/bin/python3
"""Makes the films of live streams anew: assets/media/make_previews.py [NAME ...]

Needs Debian's librsvg2-bin and ffmpeg. Each film is a cover that has come to life, so that nothing but the movement
changes when it begins: whoever streams sways, blinks and sings or talks, and holds something that moves along.
"""
import re
import subprocess
import sys
from math import pi, sin
from pathlib import Path

FOLDER = Path(__file__).resolve().parent
SIDE, FRAMES, SECONDS = 360, 12, 4
COVERS = sorted(cover.stem for cover in FOLDER.parent.glob("live_cover_*.svg"))
ENDLESS = {"live_cover_1", "live_cover_9"}  # in a form that can be sent without an end

PERSON = '<g transform="translate(16 32) scale(1.150)">'
SHOULDERS, LONGER = "s52 10 52 32Z", "s52 10 52 32V140H8Z"  # their edge would show when they sway
EYES = 'rx="2.4" ry="3"/>'
PIANO = '<rect x="0" y="138"'
MOUTH = re.compile(r'<path d="M54\.5 66\.500q[^>]*/>')


def moved(cover, t):
    """The drawing at a moment. The last one leads to the first."""
    beat = 2 * pi * t / SECONDS
    before, person = cover.split(PERSON)
    person, thing = person.split("\n</g>\n", 1)
    blinks = t % 2 < 1.5 / FRAMES
    opened = max(0, sin(4 * beat) * sin(3 * beat))
    person = person.replace(SHOULDERS, LONGER).replace(EYES, 'rx="2.4" ry=".6"/>' if blinks else EYES)
    if opened > 0.15:
        person = MOUTH.sub(f'<ellipse cx="60" cy="68.500" rx="{3 + opened:.2f}" ry="{4 * opened:.2f}" fill="#b4524f"/>', person)
    sway, nod = 2.2 * sin(beat), 0.6 + 0.6 * sin(2 * beat)
    carried = 0 if PIANO in thing else 0.8
    lights = before.replace('opacity=".8', f'opacity=".{6 + round(3 * abs(sin(2 * beat)))}')
    return (f'{lights}<g transform="translate(16 {32 + nod:.2f}) scale(1.150) rotate({sway:.2f} 60 120)">{person}\n</g>\n'
            f'<g transform="translate({carried * sway:.2f} {carried * nod:.2f})">{thing.replace("</svg>", "</g></svg>")}')


def write(name):
    cover = (FOLDER.parent / (name + ".svg")).read_text()
    pictures = b""
    for i in range(SECONDS * FRAMES):
        drawing = ["rsvg-convert", "--width", str(SIDE), "--height", str(SIDE)]
        pictures += subprocess.run(drawing, input=moved(cover, i / FRAMES).encode(), check=True, capture_output=True).stdout
    film = ["ffmpeg", "-loglevel", "error", "-y", "-f", "image2pipe", "-c:v", "png", "-r", str(FRAMES), "-i", "-", "-c:v",
            "libx264", "-preset", "veryslow", "-crf", "33", "-pix_fmt", "yuv420p", "-threads", "1", "-map_metadata", "-1",
            "-fflags", "+bitexact"]
    endless = name in ENDLESS
    film += ["-bf", "0", "-g", str(2 * FRAMES), "-flvflags", "no_duration_filesize"] if endless else ["-movflags", "+faststart"]
    file = name + (".flv" if endless else ".mp4")
    subprocess.run([*film, str(FOLDER / file)], input=pictures, check=True)
    print(file)


for wanted in sys.argv[1:] or COVERS:
    write(wanted)
