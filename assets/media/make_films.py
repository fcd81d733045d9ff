#!/usr/bin/python3
"""Makes the films of this folder anew: assets/media/make_films.py [NAME ...]

Needs what make_sounds.py needs, and Debian's python3-cairo. The films share the gold and the pink of the room, and the bells
of its sounds. Those that play over a page are made of light: what is black in them shows the page.
"""
import subprocess
import sys
from io import BytesIO
from math import cos, pi, sin
from struct import pack
from tempfile import NamedTemporaryFile
from zlib import compress

import cairo
import numpy as np

from make_sounds import FOLDER, RATE, bells, clapping, hall, level, mix, noise, samples, seconds, swell

PAGE = (360, 640)
FRAMES = 20  # a second
GOLD, PINK, BLUE, WHITE, MINT = (0.88, 0.72, 0.3), (0.95, 0.11, 0.47), (0.35, 0.55, 1), (1, 1, 1), (0.4, 0.9, 0.75)


def ease(t, start=0, length=1):
    """From 0 to 1 with a soft beginning and end."""
    at = min(1, max(0, (t - start) / length))
    return at * at * (3 - 2 * at)


def glow(c, x, y, radius, color, alpha=1.0):
    light = cairo.RadialGradient(x, y, 0, x, y, radius)
    light.add_color_stop_rgba(0, *color, alpha)
    light.add_color_stop_rgba(1, *color, 0)
    c.set_source(light)
    c.arc(x, y, radius, 0, 2 * pi)
    c.fill()


def star(c, x, y, radius, color, alpha=1.0, turn=0.0, points=5):
    for i in range(2 * points):
        reach = radius * (0.45 if i % 2 else 1)
        c.line_to(x + reach * sin(turn + pi * i / points), y - reach * cos(turn + pi * i / points))
    c.close_path()
    c.set_source_rgba(*color, alpha)
    c.fill()


def heart(c, x, y, size, color, alpha=1.0):
    c.move_to(x, y + size)
    c.curve_to(x - 1.9 * size, y - 0.3 * size, x - 0.8 * size, y - 1.5 * size, x, y - 0.45 * size)
    c.curve_to(x + 0.8 * size, y - 1.5 * size, x + 1.9 * size, y - 0.3 * size, x, y + size)
    c.set_source_rgba(*color, alpha)
    c.fill()


def ring(c, x, y, radius, color, alpha=1.0, width=2):
    c.set_line_width(width)
    c.set_source_rgba(*color, alpha)
    c.new_path()
    c.arc(x, y, max(radius, 0), 0, 2 * pi)
    c.stroke()


def twinkle(c, t, length, stars=40):
    """Its end meets its beginning."""
    width, height = PAGE
    places = np.random.default_rng(3)
    for _ in range(stars):
        x, y, big, phase = places.uniform(0, width), places.uniform(0, height), places.uniform(0.6, 1.8), places.uniform(0, 1)
        c.set_source_rgba(1, 1, 1, 0.45 + 0.35 * sin(2 * pi * (t / length + phase)))
        c.arc(x, y, big, 0, 2 * pi)
        c.fill()


def burst(c, x, y, t, colors, count=26, reach=230):
    """Sparks that fly off when `t` is 0, and are gone when it is 1."""
    if not 0 < t < 1:
        return
    sparks = np.random.default_rng(5)
    for i in range(count):
        angle, far = 2 * pi * i / count + sparks.uniform(-0.1, 0.1), reach * sparks.uniform(0.5, 1)
        way = 1 - (1 - t) ** 3
        star(c, x + far * way * cos(angle), y + far * way * sin(angle) + 70 * t * t, 8 * sparks.uniform(0.5, 1),
             colors[i % len(colors)], 1 - t, 3 * t)


def wing(c, x, y, side, spread, color):
    for i in range(6):
        c.save()
        c.translate(x, y)
        c.scale(side, 1)
        c.rotate(-spread * (0.15 + 0.2 * i))
        c.scale(1, 0.17)
        c.arc(62 + 6 * i, 0, 46 + 5 * i, 0, 2 * pi)
        c.restore()
        c.set_source_rgba(*color, 0.28 + 0.08 * i)
        c.fill()


def crown(c, x, y, size, color, jewels):
    c.move_to(x - size, y + 0.5 * size)
    for px, py in ((-1.1, -0.5), (-0.5, 0), (0, -0.8), (0.5, 0), (1.1, -0.5), (1, 0.5)):
        c.line_to(x + px * size, y + py * size)
    c.close_path()
    c.set_source_rgb(*color)
    c.fill()
    for i in range(jewels):
        c.arc(x + size * 1.5 * (i - (jewels - 1) / 2) / 6, y + 0.3 * size, size * 0.085, 0, 2 * pi)
        c.set_source_rgb(*(PINK if i % 2 else WHITE))
        c.fill()


def light(draw):
    """A film over a page. Nothing ends at its edges, as the page goes on there, on unfolded phones also beside it."""
    def moment(c, t):
        c.set_source_rgb(0, 0, 0)
        c.paint()
        twinkle(c, t, 3)
        draw(c, t)
        width, height = PAGE
        for edge, inside in (((0, 0), (0, 30)), ((0, height), (0, height - 30)), ((0, 0), (45, 0)), ((width, 0), (width - 45, 0))):
            shade = cairo.LinearGradient(*edge, *inside)
            shade.add_color_stop_rgba(0, 0, 0, 0, 1)
            shade.add_color_stop_rgba(1, 0, 0, 0, 0)
            c.set_source(shade)
            c.paint()
    return moment


# ---- The films: each draws one moment


def gift(c, t):
    rise = ease(t, 0, 0.9)
    glow(c, 180, 320, 60 + 190 * ease(t, 0.7, 0.6) * (1 - ease(t, 2.3, 0.7)), GOLD, 0.6)
    star(c, 180, 640 - 320 * rise, (20 + 60 * ease(t, 0.5, 0.5)) * (1 - ease(t, 2.4, 0.5)), GOLD, 1, 2 * pi * rise)
    for i in range(3):
        at = (t - 0.9 - 0.2 * i) / 1.2
        if 0 < at < 1:
            ring(c, 180, 320, 260 * at, (GOLD, PINK, WHITE)[i], 1 - at, 4)
    burst(c, 180, 320, (t - 0.9) / 1.7, (GOLD, PINK, WHITE), 40, 290)


def meteors(c, t):
    """Stars fall from the upper right, more and more of them, and the last one stays."""
    fall = np.random.default_rng(8)
    for i in range(26):
        begins, over, far, color = 2 * (i / 26) ** 0.7, fall.uniform(60, 620), fall.uniform(0.7, 1.3), (GOLD, WHITE, PINK)[i % 3]
        at = (t - begins) / 0.8
        if not 0 < at < 1:
            continue
        x, y = over - 330 * far * (at - 0.3), -40 + 700 * far * at
        tail = cairo.LinearGradient(x, y, x + 55 * far, y - 115 * far)
        tail.add_color_stop_rgba(0, *color, 0.9)
        tail.add_color_stop_rgba(1, *color, 0)
        c.set_source(tail)
        c.set_line_width(5 * far)
        c.move_to(x, y)
        c.line_to(x + 55 * far, y - 115 * far)
        c.stroke()
        glow(c, x, y, 22 * far, color, 0.7)
        star(c, x, y, 11 * far, color, 1, 6 * t)
    leave = 1 - ease(t, 2.6, 0.4)
    glow(c, 180, 250, 190 * ease(t, 1.2, 0.8), GOLD, 0.6 * leave)
    star(c, 180, 250, 62 * ease(t, 1.2, 0.6) * leave, GOLD, 1, 2 * pi * ease(t, 1.2, 1.2))
    burst(c, 180, 250, (t - 1.7) / 1.2, (GOLD, PINK, WHITE), 36, 280)


def friends(color):
    def draw(c, t):
        near, leave = ease(t, 0, 1), 1 - ease(t, 2.5, 0.5)
        if t > 0.9:
            spread = ease(t, 0.9, 0.6) * (1 + 0.06 * sin(9 * t))
            for side in (-1, 1):
                wing(c, 180 + 20 * side, 330, side, spread * leave, color)
        for side in (-1, 1):
            x, y = 180 + side * (210 - 175 * near), 320 - 90 * sin(pi * near)
            glow(c, x, y, 55, color, 0.8 * leave)
            glow(c, x, y, 18, WHITE, leave)
        if t > 1:
            heart(c, 180, 315, 26 * ease(t, 1, 0.3) * leave, PINK)
        burst(c, 180, 320, (t - 1) / 1.5, (color, WHITE))
    return draw


def noble(rank, color):
    """The light around somebody who has risen. His portrait and his crown are an animation of the app."""
    def draw(c, t):
        leave = 1 - ease(t, 2.6, 0.4)
        rays = cairo.RadialGradient(180, 280, 60, 180, 280, 330)
        rays.add_color_stop_rgba(0, *color, 0.35 * ease(t, 0.5, 0.8) * leave)
        rays.add_color_stop_rgba(1, *color, 0)
        for i in range(6 + 2 * rank):
            angle = 2 * pi * i / (6 + 2 * rank) + 0.3 * t
            c.move_to(180, 280)
            for edge in (-0.07, 0.07):
                c.line_to(180 + 420 * cos(angle + edge), 280 + 420 * sin(angle + edge))
            c.set_source(rays)
            c.fill()
        glow(c, 180, 280, 170, color, 0.5 * ease(t, 0.3, 0.7) * leave)
        burst(c, 180, 280, (t - 0.8) / 1.6, (color, WHITE), 18 + 5 * rank, 180 + 20 * rank)
    return draw


def coronation(c, t):
    noble(5, GOLD)(c, t)
    crown(c, 180, -80 + 330 * ease(t, 0, 0.8) + 5 * sin(4 * t), 69 * (1 - ease(t, 2.6, 0.4)), GOLD, 5)


def aurora(c, t):
    """A background of four seconds that goes on for ever, behind a page."""
    night = cairo.LinearGradient(0, 0, 0, PAGE[1])
    night.add_color_stop_rgb(0, 0.055, 0.094, 0.235)
    night.add_color_stop_rgb(1, 0.16, 0.12, 0.36)
    c.set_source(night)
    c.paint()
    twinkle(c, t, 4, 70)
    for i, color in enumerate((MINT, BLUE, PINK)):
        for x in range(0, 361, 40):
            sway = sin(2 * pi * (t / 4 + x / 360 + i / 3))
            glow(c, x, 150 + 45 * i + 26 * sway, 95, color, 0.09 + 0.03 * sway)


def car(c, t):
    for i in range(7):
        c.rectangle((i * 70 - 420 * t) % 490 - 70, 450, 38, 4)
        c.set_source_rgba(1, 1, 1, 0.5)
        c.fill()
    x = -190 + 280 * ease(t, 0, 1) + 440 * ease(t, 2.1, 0.9)
    glow(c, x + 180, 385, 95, (1, 0.95, 0.7), 0.7)
    c.move_to(x, 400)
    c.curve_to(x, 365, x + 20, 365, x + 40, 362)
    c.curve_to(x + 65, 325, x + 110, 325, x + 135, 360)
    c.curve_to(x + 175, 365, x + 180, 375, x + 180, 400)
    c.close_path()
    c.set_source_rgb(*PINK)
    c.fill()
    c.move_to(x + 52, 361)
    c.curve_to(x + 70, 335, x + 100, 335, x + 122, 361)
    c.close_path()
    c.set_source_rgb(0.7, 0.85, 1)
    c.fill()
    for wheel in (42, 142):
        c.arc(x + wheel, 402, 17, 0, 2 * pi)
        c.set_source_rgb(0.42, 0.45, 0.62)
        c.fill()
        star(c, x + wheel, 402, 11, GOLD, 1, 14 * t)


CAPSULES = [PINK, (1, 0.82, 0.48), (0.44, 0.63, 1), (0.56, 0.48, 1), (0.37, 0.84, 0.66), (1, 0.48, 0.35)]


def machine(c, turn):
    """The machine of capsules that stands on the page, with the same places and colours. It begins as it stands there."""
    c.scale(PAGE[0] / 375, PAGE[0] / 375)
    c.translate(0, -96 - (812 - 375 / PAGE[0] * PAGE[1]) / 2)
    capsules = ((110, 386), (150, 404), (190, 410), (230, 402), (266, 384), (128, 348), (170, 364), (212, 366), (252, 344),
                (148, 310), (192, 322), (232, 306))
    for i, (x, y) in enumerate(capsules):
        x, y = x - 187, y - 330
        c.arc(187 + x * cos(turn) - y * sin(turn), 330 + x * sin(turn) + y * cos(turn), 19, 0, 2 * pi)
        c.set_source_rgb(*CAPSULES[i % 6])
        c.fill()
    c.arc(187, 330, 128, 0, 2 * pi)
    c.set_source_rgba(1, 1, 1, 0.18)
    c.fill()
    ring(c, 187, 330, 128, WHITE, 0.9, 5)
    c.move_to(92, 420)
    c.line_to(282, 420)
    c.line_to(300, 560)
    c.curve_to(300, 575, 292, 584, 278, 584)
    c.line_to(96, 584)
    c.curve_to(82, 584, 74, 575, 74, 560)
    c.close_path()
    c.set_source_rgb(*PINK)
    c.fill()
    for x, y, width, height, color in ((92, 414, 190, 16, (1, 0.82, 0.48)), (160, 536, 54, 34, (0.72, 0.08, 0.33))):
        c.rectangle(x, y, width, height)
        c.set_source_rgb(*color)
        c.fill()
    c.arc(187, 480, 30, 0, 2 * pi)
    c.set_source_rgb(1, 0.89, 0.62)
    c.fill()
    c.translate(187, 480)
    c.rotate(turn)
    c.rectangle(-28, -7, 56, 14)
    c.set_source_rgb(0.72, 0.38, 0.1)
    c.fill()


def twist(prizes):
    def draw(c, t):
        c.save()
        c.translate(4 * sin(40 * t) * (0.3 < t < 1.5), 0)
        machine(c, 2 * pi * ease(t, 0.3, 1.3))
        c.restore()
        for i in range(prizes):
            out = ease(t, 1.5 + 0.15 * i, 0.5)
            x, y = 180 + 80 * (i - (prizes - 1) / 2) * out, 375 + 95 * out
            if out:
                glow(c, x, y, 50 + 60 * ease(t, 2, 0.8), GOLD, 0.8 * out)
                c.arc(x, y, 18 + 8 * out, 0, 2 * pi)
                c.set_source_rgb(*CAPSULES[(2 * i + 1) % 6])
                c.fill()
        burst(c, 180, 470, (t - 2) / 1.2, (GOLD, WHITE, PINK), 24, 200)
    return draw


def drive():
    t = seconds(3)
    engine = np.sin(2 * np.pi * np.cumsum(60 + 50 * np.abs(np.sin(t * 1.4))) / RATE) * (0.7 + 0.3 * np.sin(2 * np.pi * 30 * t))
    return mix((0, 0.5, swell(engine, 0.3, 0.8)), (0, 0.25, swell(noise(3, 200, 1500), 1, 1)), (0.9, 0.4, bells("D5 A5")))


NOBLE_BELLS = "D4 F#4 A4 D5 F#5 A5 D6 F#6"
FILMS = {  # size, seconds, picture, sound
    "priceGiftVideo": (PAGE, 3, light(gift), lambda: mix((0, 0.6, bells("D4 F#4 A4 D5 F#5 A5 D6", 0.12)), (1, 0.3, clapping(120, 1.5)))),
    "gift_meteors": (PAGE, 3, light(meteors), lambda: mix((0, 0.5, bells("D6 A5 F#5 D5 D6 A5 F#5 D5", 0.15)), (1.2, 0.8, bells("A5 D6 F#6")))),
    "kx_wolf_friend_effect_1": (PAGE, 3, light(friends(PINK)), lambda: bells("A4 D5 F#5 A5 D6", 0.2)),
    "kx_wolf_friend_effect_2": (PAGE, 3, light(friends(GOLD)), lambda: bells("D5 A4 D5 F#5 A5", 0.2)),
    "kx_wolf_friend_effect_3": (PAGE, 3, light(friends(BLUE)), lambda: bells("F#5 A5 D6 A5 D6", 0.2)),
    "twist_1": (PAGE, 3, light(twist(1)), lambda: mix((0.3, 0.5, bells("D4 F4 A4 D4 F4 A4 D5", 0.15)), (2, 0.8, bells("F#5 A5 D6")))),
    "twist_2": (PAGE, 3, light(twist(3)), lambda: mix((0.3, 0.5, bells("D4 F4 A4 D4 F4 A4 D5", 0.15)), (2, 0.8, bells("A5 D6 F#6")))),
    "aurora": (PAGE, 4, aurora, None),
    "star_car": (PAGE, 3, light(car), drive),
    "gift_crown": (PAGE, 3, light(coronation), lambda: bells(NOBLE_BELLS, 0.12)),
}
for number, (rank, shine) in enumerate({"zijue": MINT, "bojue": BLUE, "houjue": (0.7, 0.5, 1), "gongjue": PINK, "king": GOLD,
                                        "hunagdi": (1, 0.85, 0.45)}.items(), 1):
    FILMS["levelup_" + rank] = (PAGE, 3, light(noble(number, shine)),
                                lambda last=number: bells(" ".join(NOBLE_BELLS.split()[:last + 2]), 0.12))


CALM = {"aurora": 10}  # frames a second: it drifts behind a page, which is painted anew with each of them
FINE = {"twist_1": 1.5, "twist_2": 1.5}  # the machine that stands on the page turns in them; mere light may be coarse


def write(name):
    (width, height), length, draw, sound = FILMS[name]
    frames, fine = CALM.get(name, FRAMES), FINE.get(name, 1)
    surface = cairo.ImageSurface(cairo.FORMAT_RGB24, int(fine * width), int(fine * height))
    context = cairo.Context(surface)
    context.scale(fine, fine)
    pictures = bytearray()
    for i in range(length * frames):
        draw(context, i / frames)
        pictures += surface.get_data()
    film = ["ffmpeg", "-loglevel", "error", "-y", "-f", "rawvideo", "-pix_fmt", "bgr0", "-s",
            f"{surface.get_width()}x{surface.get_height()}", "-r", str(frames), "-i", "-"]
    with NamedTemporaryFile(suffix=".raw") as heard:
        if sound:
            tone = hall(sound())[:length * RATE]
            heard.write(samples(level(swell(np.pad(tone, (0, length * RATE - len(tone))), 0.01, 0.3))))
            heard.flush()
            film += ["-f", "s16le", "-ar", str(RATE), "-ac", "1", "-i", heard.name, "-c:a", "aac", "-b:a", "32k"]
        film += ["-c:v", "libx264", "-preset", "veryslow", "-crf", "30" if name in FINE else "36", "-pix_fmt", "yuv420p",
                 "-threads", "1", "-movflags", "+faststart", "-map_metadata", "-1", "-fflags", "+bitexact",
                 str(FOLDER / (name + ".mp4"))]
        subprocess.run(film, input=bytes(pictures), check=True)
    print(f"{name}.mp4")


# ---- What lies over a film: the people whom it is about. The app puts their pictures and names in.


def field(number, kind, body):
    """One field of a protocol buffer."""
    return bytes([number << 3 | kind]) + body


def size(number):
    return bytes([number]) if number < 128 else bytes([number & 127 | 128]) + size(number >> 7)


def part(number, body):
    return field(number, 2, size(len(body)) + body)


def reals(*values):
    return b"".join(field(i, 5, pack("<f", value)) for i, value in enumerate(values, 1))


def animate(name, area, length, pictures, things):
    """`pictures` by their keys. `things`, from back to front: key, width, height, and a function that says for a moment how
    much of it is seen, where its corner lies, and how large it is."""
    movie = part(1, b"2.0") + part(2, reals(*area) + field(3, 0, size(FRAMES)) + field(4, 0, size(length * FRAMES)))
    for key, picture in pictures.items():
        file = BytesIO()
        picture.write_to_png(file)
        movie += part(3, part(1, key.encode()) + part(2, file.getvalue()))
    for key, wide, high, place in things:
        frames = b""
        for i in range(length * FRAMES):
            seen, x, y, scale = place(i / FRAMES)
            frames += part(2, field(1, 5, pack("<f", seen)) + part(2, reals(0, 0, wide, high))
                           + part(3, reals(scale, 0, 0, scale, x, y)))
        movie += part(4, part(1, key.encode()) + frames)
    (FOLDER / (name + ".svga")).write_bytes(compress(movie, 9))
    print(f"{name}.svga")


def canvas(width, height, fine=3):
    """Fine enough for any screen; what is soft can be coarse."""
    picture = cairo.ImageSurface(cairo.FORMAT_ARGB32, int(fine * width), int(fine * height))
    context = cairo.Context(picture)
    context.scale(fine, fine)
    return picture, context


BLANK = cairo.ImageSurface(cairo.FORMAT_ARGB32, 1, 1)


def overlay(name, boxes):
    """`boxes`: key, x, y, width, height, and when it appears; on the page of its film, for three seconds."""
    def place(x, y, start):
        return lambda t: (ease(t, start, 0.4) * (1 - ease(t, 2.6, 0.4)), x, y, 1)
    animate(name, PAGE, 3, {key: BLANK for key, *_ in boxes},
            [(key, wide, high, place(x, y, start)) for key, x, y, wide, high, start in boxes])


def skin(name, area):
    """What a banner of a masked guest lies on: the night, and a light that passes."""
    width, height = area
    plate, c = canvas(width, height)
    radius = height / 2 - 9
    c.arc(width - radius, height / 2, radius, -pi / 2, pi / 2)
    c.arc(radius, height / 2, radius, pi / 2, 3 * pi / 2)
    c.clip()
    night = cairo.LinearGradient(0, 0, width, 0)
    night.add_color_stop_rgb(0, 0.16, 0.12, 0.36)
    night.add_color_stop_rgb(1, 0.055, 0.094, 0.235)
    c.set_source(night)
    c.paint()
    light, c = canvas(40, height)
    c.rectangle(0, 9, 40, height - 18)
    c.clip()
    glow(c, 20, height / 2, 20, WHITE, 0.35)
    animate(name, area, 2, {"plate": plate, "light": light},
            [("plate", width, height, lambda t: (1, 0, 0, 1)),
             ("light", 40, height, lambda t: (sin(pi * t / 2), (width - 40) * t / 2, 0, 1))])


def entrance(name, color, people):
    """Two friends come in, each from his side, and hearts rise where they meet. Without `people` the app itself moves
    their pictures over it."""
    side, top = 67.5, 391
    places = (119, 178)
    wings, c = canvas(300, 300, 1.5)
    for way in (-1, 1):
        wing(c, 150 + 25 * way, 150, way, 1, color)
    light, c = canvas(200, 200, 0.4)
    glow(c, 100, 100, 100, color, 0.7)
    love, c = canvas(40, 40)
    heart(c, 20, 20, 11, PINK)
    spark, c = canvas(20, 20)
    star(c, 10, 10, 9, GOLD)

    def leave(t):
        return 1 - ease(t, 2.6, 0.4)

    def grow(wide, high, start):
        def place(t):
            scale = max(ease(t, start, 0.4), 0.01)
            return ease(t, start, 0.2) * leave(t), 182 - wide * scale / 2, top + side / 2 - high * scale / 2, scale
        return place

    def come(x, start):
        return lambda t: (ease(t, 0, 0.1) * leave(t), start + (x - start) * ease(t, 0.06, 0.24), top, 1)

    def rise(i, wide):
        def place(t):
            at = (t - 0.4 - 0.17 * i) / 1.4
            sway = 90 * sin(2.4 * i) * min(max(at, 0), 1)
            return (sin(pi * at) if 0 < at < 1 else 0), 182 - wide / 2 + sway, top - 10 - 190 * min(max(at, 0), 1), 1
        return place

    things = [("light", 200, 200, grow(200, 200, 0.2)), ("wings", 300, 300, grow(300, 300, 0.3))]
    things += [(key, side, side, come(x, from_)) for key, x, from_ in zip(people, places, (-side, 360))]
    things += [("spark", 20, 20, rise(i + 0.5, 20)) for i in range(7)] + [("heart", 40, 40, rise(i, 40)) for i in range(6)]
    animate(name, PAGE, 3, {"light": light, "wings": wings, "heart": love, "spark": spark, **{key: BLANK for key in people}},
            things)


SKINS = {"enterEffectMaskBG1": (160, 55), "enterEffectMaskBG2": (185, 55)}
FRIENDS = [("user_avatar1", 70, 285, 70, 70, 0.9), ("user_avatar2", 220, 285, 70, 70, 0.9)]
PAIR = ("user_avatar1", "user_avatar2")
ENTRANCES = {"fiend_haveheader": (PINK, ("user_avatar", "user_avatar1")), "fiend_noheader": (PINK, ()),
             "kx_fiend_v2_haveheader": (BLUE, PAIR), "kx_friend_effect_214": ((1, 0.45, 0.6), PAIR),
             "520Activity2": (GOLD, PAIR), "520Activity3": (MINT, PAIR)}
OVERLAYS = {f"kx_wolf_friend_effect_{i}": FRIENDS for i in (1, 2, 3)}

for each in sys.argv[1:] or [*FILMS, *OVERLAYS, *SKINS, *ENTRANCES]:
    if each in FILMS:
        write(each)
    if each in OVERLAYS:
        overlay(each, OVERLAYS[each])
    if each in SKINS:
        skin(each, SKINS[each])
    if each in ENTRANCES:
        entrance(each, *ENTRANCES[each])
