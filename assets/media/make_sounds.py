#!/usr/bin/python3
"""Makes the sounds of this folder anew: assets/media/make_sounds.py [NAME ...]

Needs Debian's python3-numpy, espeak-ng, icu-devtools and ffmpeg; the program itself needs none of them.
All sounds share one hand: soft bells in D minor, a judge who speaks calmly, the same small hall around everything.
"""
import re
import subprocess
import sys
import wave
from pathlib import Path
from tempfile import TemporaryDirectory

import numpy as np

FOLDER = Path(__file__).resolve().parent
RATE = 22050
chance = np.random.default_rng(7)  # the same in every run for all

# ---- Pieces of sound: arrays of samples


def seconds(length):
    return np.arange(int(length * RATE)) / RATE


def mix(*parts):
    """Each part is (start in seconds, loudness, sound)."""
    length = max(int(start * RATE) + len(sound) for start, _, sound in parts)
    out = np.zeros(length)
    for start, loudness, sound in parts:
        first = int(start * RATE)
        out[first:first + len(sound)] += loudness * sound
    return out


def after(*sounds, pause=0.1):
    parts, start = [], 0
    for sound in sounds:
        parts.append((start, 1, sound))
        start += len(sound) / RATE + pause
    return mix(*parts)


def note(name):
    """The frequency of "D4" or "F#5"."""
    step = {"C": -9, "D": -7, "E": -5, "F": -4, "G": -2, "A": 0, "B": 2}[name[0]] + ("#" in name) - ("b" in name)
    return 440 * 2 ** ((step + 12 * (int(name[-1]) - 4)) / 12)


def bell(name, length=1.4):
    t = seconds(length)
    partials = ((1, 1, 3), (2.01, 0.45, 5), (3.02, 0.2, 8), (5.4, 0.08, 14))
    return sum(loud * np.exp(-fade * t) * np.sin(2 * np.pi * note(name) * ratio * t) for ratio, loud, fade in partials)


def bells(names, gap=0.13, length=1.4):
    return mix(*((i * gap, 0.6, bell(name, length)) for i, name in enumerate(names.split())))


def thump(frequency=55, length=0.25):
    t = seconds(length)
    phase = 2 * np.pi * frequency * (t + 0.02 * (np.exp(-30 * t) - 1))
    return (np.sin(phase) + 0.4 * np.sin(2 * phase)) * np.exp(-16 * t)  # small loudspeakers only have the second


def knock():
    t = seconds(0.18)
    return np.exp(-45 * t) * (np.sin(2 * np.pi * 420 * t) + 0.7 * np.sin(2 * np.pi * 1130 * t)) + 0.8 * thump(110, 0.18)


def noise(length, low, high):
    """Noise between two frequencies."""
    spectrum = np.fft.rfft(chance.standard_normal(int(length * RATE)))
    at = np.fft.rfftfreq(int(length * RATE), 1 / RATE)
    sound = np.fft.irfft(spectrum * np.exp(-((np.log(np.maximum(at, 1) / np.sqrt(low * high)) / np.log(high / low)) ** 2) * 4),
                         int(length * RATE))
    return sound / np.abs(sound).max()


def swell(sound, rise=0.1, fall=0.3):
    t = seconds(len(sound) / RATE)[:len(sound)]
    return sound * np.minimum(1, t / rise) * np.minimum(1, (t[-1] - t) / fall)


VOWELS = {"a": (800, 1200, 2600), "o": (500, 850, 2500), "u": (330, 700, 2300), "e": (500, 1800, 2600)}


def sing(vowel, pitches, length):
    """A throat that glides through the pitches."""
    t = seconds(length)
    pitch = np.interp(t, np.linspace(0, length, len(pitches)), pitches) * (1 + 0.012 * np.sin(2 * np.pi * 5.5 * t))
    phase = 2 * np.pi * np.cumsum(pitch) / RATE
    out = np.zeros(len(t))
    for k in range(1, 28):
        gain = sum(np.exp(-((k * pitch - f) / (90 + f / 12)) ** 2) / (1 + i) for i, f in enumerate(VOWELS[vowel]))
        out += (gain + 0.04) / k ** 0.4 * np.sin(k * phase)
    return swell(out / np.abs(out).max(), 0.04, min(0.15, length / 2))


def crowd(people, spread, voice):
    return mix(*((chance.uniform(0, spread), chance.uniform(0.3, 1), voice()) for _ in range(people)))


def pinyin(text):
    """How a line is spoken: "tian1 hei1". The tones follow their syllables."""
    marked = subprocess.run(["uconv", "-x", "Han-Latin; Fullwidth-Halfwidth; NFD"], input=" ".join(text),
                            capture_output=True, text=True, check=True).stdout
    tones = "\u0304\u0301\u030c\u0300"
    numbered = re.sub(f"([a-z\u0308]*)([{tones}])([a-z]*)", lambda m: m[1] + m[3] + str(tones.index(m[2]) + 1), marked)
    return numbered.replace("u\u0308", "v").replace("\uff61", ".")


def say(text, pitch=28, speed=170):
    """A spoken line in Mandarin."""
    with TemporaryDirectory() as folder:
        file = folder + "/said.wav"
        subprocess.run(["espeak-ng", "-v", "cmn-latn-pinyin", "-p", str(pitch), "-s", str(speed), "-w", file, pinyin(text)],
                       check=True)
        with wave.open(file) as said:
            sound = np.frombuffer(said.readframes(said.getnframes()), np.int16) / 32768
            assert said.getframerate() == RATE
    loud = np.flatnonzero(np.abs(sound) > 0.01)
    return 1.5 * sound[loud[0]:loud[-1] + 1]


def hall(sound, wet=0.18, length=0.7):
    """The room in which everything is heard."""
    t = seconds(length)
    echo = chance.standard_normal(len(t)) * np.exp(-8 * t)
    size = len(sound) + len(echo)
    tail = np.fft.irfft(np.fft.rfft(sound, size) * np.fft.rfft(echo, size), size)
    return mix((0, 1, sound), (0.015, wet * np.abs(sound).max() / np.abs(tail).max(), tail))


# ---- How loud it is


def loudness(sound):
    """How loud an ear hears the moments that aren't quiet: it takes low notes for softer than voices."""
    at = np.fft.rfftfreq(len(sound), 1 / RATE)
    ear = at ** 2 / (at ** 2 + 100 ** 2) * (1 + 0.6 * at ** 2 / (at ** 2 + 1500 ** 2))
    heard = np.fft.irfft(np.fft.rfft(sound) * ear, len(sound))
    size = int(0.2 * RATE)
    power = np.add.reduceat(heard ** 2, np.arange(0, len(heard), size)) / size
    return np.sqrt(power[power > power.max() / 10].mean())


def level(sound, part=1.0, usual=0.125, highest=0.8):
    """As loud as all others, or a part of that. Peaks are held down, the moments around them with them."""
    sound = sound * min(usual / loudness(sound), 2 * highest / np.abs(sound).max())
    around = int(0.005 * RATE)
    peaks = np.lib.stride_tricks.sliding_window_view(np.pad(np.abs(sound), 2 * around), 2 * around + 1).max(axis=1)
    gain = np.minimum(1, highest / np.maximum(peaks, highest))
    return part * sound * np.convolve(gain, np.ones(2 * around + 1) / (2 * around + 1), "valid")


def samples(sound):
    return (32767 * sound).astype("<i2").tobytes()


# ---- The judge of the werewolf game: a short bell, then the line

NIGHT, DAY, CALL = "A4 F4 D4", "D5 F5 A5", "D5 A4"


def judge(signal, text, end=None):
    return mix((0, 0.5, bells(signal)), (0.45, 1, say(text)), *([] if end is None else [end]))


def ticks():
    return mix(*((i, 1, bell("A5", 0.3)) for i in range(5)))


def growl():
    return swell(sing("o", [70, 95, 60], 1.1) * (1 + 0.6 * np.sin(2 * np.pi * 27 * seconds(1.1))), 0.1, 0.4)


def heart(beats, gap=0.85):
    return mix(*((i * gap + wait, loud, thump()) for i in range(beats) for wait, loud in ((0, 1), (0.22, 0.7))))


def clapping(claps, length):
    def clap():
        return noise(0.03, 900, 3500) * np.exp(-130 * seconds(0.03))
    return mix(*((length * chance.beta(1.3, 1.6), chance.uniform(0.2, 1), clap()) for _ in range(claps)))


def laugh(pitch):
    def ha(i):
        return mix((0, 0.12, swell(noise(0.06, 900, 3000), 0.01, 0.03)), (0.04, 1, sing("a", [pitch * 1.15, pitch], 0.13)))
    return mix(*((i * 0.19, 1 - i * 0.09, ha(i)) for i in range(8)))


def guitar(names, gap=0.42):
    """Plucked strings: each is a loop of noise that loses its edge."""
    def pluck(name):
        size, length = int(RATE / note(name)), int(1.8 * RATE)
        string = np.zeros(length + size)
        string[:size] = chance.uniform(-1, 1, size)
        for start in range(size, length, size):
            last = string[start - size:start]
            string[start:start + size] = 0.497 * (last + np.roll(last, 1))
        return string[:length]
    return mix(*((i * gap, 0.5, pluck(name)) for i, name in enumerate(names.split())))


def ball(pitch=2000):
    """One ball hits another."""
    t = seconds(0.06)
    return np.exp(-90 * t) * (np.sin(2 * np.pi * pitch * t) + 0.5 * np.sin(2 * np.pi * 2.3 * pitch * t))


def rack():
    """The first shot, and all that it sets in motion."""
    scatter = ((0.3 + chance.exponential(0.15), chance.uniform(0.15, 0.7), ball(chance.uniform(1700, 2500))) for _ in range(16))
    return mix((0, 0.5, knock()), (0.28, 1, ball()), *scatter)


def rain(length):
    drops = mix(*((chance.uniform(0, length - 0.1), chance.uniform(0.1, 0.7),
                   np.sin(2 * np.pi * chance.uniform(900, 2600) * seconds(0.05)) * np.exp(-90 * seconds(0.05)))
                  for _ in range(int(25 * length))))
    return mix((0, 0.35, swell(noise(length, 700, 5000), 1, 2)), (0, 0.35, drops))


def wind(length):
    t = seconds(length)
    return swell(noise(length, 120, 700) * (0.6 + 0.4 * np.sin(2 * np.pi * t / 5.3)), 1, 2)


def car():
    """It comes nearer, hoots twice and drives away."""
    t = seconds(3)
    near = np.exp(-((t - 1.3) / 0.8) ** 2)
    phase = 2 * np.pi * np.cumsum(75 + 35 * t - 30 * np.clip(t - 1.3, 0, 1)) / RATE
    engine = sum(np.sin(k * phase) / k for k in range(1, 9)) * (1 + 0.3 * np.sin(phase / 2))
    horn = swell(sum(np.sin(2 * np.pi * note(name) * k * seconds(0.16)) / k for name in ("F4", "A4") for k in (1, 2, 3)), 0.01, 0.04)
    return mix((0, 0.4, near * engine), (0, 0.5, near * noise(3, 300, 2500)), (1, 0.25, horn), (1.25, 0.25, horn))


SOUNDS = {
    "kx_game_robrole": lambda: judge(CALL, "开始抢身份"),
    "kx_game_start": lambda: judge(CALL, "游戏开始，请确认身份"),
    "kx_night_wolf_skill": lambda: judge(NIGHT, "天黑请闭眼，狼人请睁眼"),
    "kx_night_seer_skill": lambda: judge(NIGHT, "天黑请闭眼，预言家请睁眼"),
    "kx_night_savior_skill": lambda: judge(NIGHT, "天黑请闭眼，守卫请睁眼"),
    "kx_night_witch_skill_v2": lambda: judge(NIGHT, "女巫请睁眼"),
    "kx_night_lovesaint_skill": lambda: judge(NIGHT, "情圣请睁眼"),
    "kx_night_no_kill": lambda: judge(DAY, "天亮了，昨晚是平安夜"),
    "kx_day_has_kill": lambda: judge(DAY, "天亮了，昨晚有人倒下"),
    "kx_day_hunter_skill": lambda: judge(CALL, "猎人请选择目标"),
    "kx_day_hunter_has_kill_v3": lambda: judge(CALL, "猎人开枪了", (0, 1, knock())),
    "kx_day_bear_skill": lambda: judge(DAY, "熊咆哮了", (1.5, 1, growl())),
    "kx_day_bear_no_skill": lambda: judge(DAY, "熊没有咆哮"),
    "kx_campaign_start": lambda: judge(CALL, "警长竞选开始"),
    "kx_campaign_end": lambda: judge(CALL, "警长竞选结束"),
    "kx_speak_5s": lambda: mix((0, 0.5, ticks()), (0.1, 1, say("还有五秒"))),
    "kx_speak_jump": lambda: judge(CALL, "放弃发言"),
    "kx_vote_start": lambda: judge(CALL, "请开始投票"),
    "kx_vote_no_kill": lambda: judge(CALL, "投票结束，无人出局"),
    "kx_vote_has_kill": lambda: judge(CALL, "投票结束，有人出局"),
    "kx_game_end_person_success": lambda: judge("D4 F4 A4 D5 F5 A5", "游戏结束，好人胜利"),
    "kx_game_end_wolf_success": lambda: judge("A5 F5 D5 A4 F4 D4", "游戏结束，狼人胜利"),

    # The board of the room's faces.
    "emoji_music_daxiao": lambda: mix((0, 1, laugh(190)), (0.25, 0.7, laugh(290)), (0.4, 0.5, laugh(240))),
    "emoji_music_huanhu": lambda: mix(
        (0, 0.8, crowd(16, 0.7, lambda: sing("ae"[chance.integers(2)], chance.uniform(220, 420) * np.array([0.8, 1.2, 1]), 1.5))),
        (0.3, 0.8, clapping(150, 2.2))),
    "emoji_music_jingya": lambda: after(
        crowd(5, 0.08, lambda: sing("a", chance.uniform(200, 330) * np.array([0.8, 1.5, 1.3]), 0.5)),
        crowd(5, 0.08, lambda: sing("o", chance.uniform(200, 330) * np.array([1.3, 0.9, 0.8]), 0.7)), pause=-0.25),
    "emoji_music_xintiao": lambda: heart(4),
    "emoji_music_xusheng": lambda: mix(
        (0, 0.8, crowd(10, 0.3, lambda: sing("u", chance.uniform(110, 210) * np.array([1, 1, 0.7]), 1.6))),
        (0, 0.5, swell(noise(1.9, 2500, 7000), 0.15, 0.8))),
    "emoji_music_zhangsheng": lambda: clapping(420, 2.8),

    # Shows and games of the room.
    "Yq_Auction_Start": lambda: mix((0, 1, knock()), (0.25, 1, knock()), (0.6, 1, say("拍卖开始")), (0.5, 0.4, bells("D5 A5"))),
    "Yq_Auction_Deal": lambda: mix((0, 1, knock()), (0.35, 1, knock()), (0.7, 1.2, knock()), (1, 1, say("成交")),
                                   (0.9, 0.5, bells("D5 F#5 A5 D6"))),
    "yq_Marriage_zhuanchang_0812": lambda: bells("D4 F4 A4 C5 D5 F5 A5 C6 D6", 0.07),
    "sg_xintiao": lambda: heart(5, 0.8),
    "sg_yuanlaishini": lambda: mix((0, 0.6, bells("D5 F#5 A5 D6")), (0.5, 1, say("原来是你", 55))),
    "sg_zhenqingbiaobai": lambda: mix((0, 0.6, bells("A4 D5 F#5 A5")), (0.5, 1, say("真情表白", 55))),
    "yq_Marriage_xijieliangyuan": lambda: mix((0, 0.7, bells("D5 D5 F#5 A5 F#5 A5 D6", 0.16)), (0.9, 1, say("喜结良缘", 55)),
                                              (1.2, 0.4, clapping(150, 1.8))),
    # The couple show: who has found whom, and how its game ends for a couple, the richer the warmer.
    "couple_found_1": lambda: mix((0, 1, heart(2, 0.8)), (0.9, 0.6, bells("D5 F#5 A5 D6", 0.16)), (1.5, 1, say("牵手成功", 55))),
    "couple_found_2": lambda: mix((0, 1, heart(2, 0.8)), (0.9, 0.6, bells("D5 F#5 A5 D6 F#6 A6", 0.12)), (1.5, 1, say("好事成双", 55)),
                                  (1.7, 0.3, clapping(120, 1.8))),
    "couple_finish_1": lambda: mix((0, 0.7, guitar("D4 F#4 A4 D5 A4 F#4", 0.35)), (1.4, 0.5, bells("A5 D6"))),
    "couple_finish_2": lambda: mix((0, 0.7, guitar("D4 F#4 A4 D5 F#5 D5", 0.35)), (1.1, 0.5, bells("F#5 A5 D6 F#6", 0.2))),
    "couple_finish_3": lambda: mix((0, 0.7, guitar("D4 F#4 A4 D5 F#5 A5", 0.35)), (0.4, 0.5, bells("D5 F#5 A5 D6 F#5 A5 D6 F#6", 0.2)),
                                   (1.6, 0.35, clapping(200, 2))),
    "car_ride": car,
    "matchSuccess": lambda: mix((0, 0.6, bells("F#5 A5 D6")), (0.4, 1, say("配对成功", 55))),
    "spy": lambda: mix((0, 0.6, bells("A5 F5 D5 A4", 0.16)), (0.7, 0.6, bells("D4 A4 D5", 0))),  # its answer is on the screen

    # Billiards: while the page is open, when a game begins, and when its last ball falls.
    "billiards_music": lambda: guitar("D3 A3 C4 F4 A4 F4 C4 A3 G3 D4 F4 B4 D5 B4 F4 D4 "
                                      "C4 E4 G4 B4 D5 B4 G4 E4 A3 E4 G4 C#5 E5 C#5 G4 E4", 0.4),
    "billiards_break": rack,
    "billiards_pocket": lambda: mix((0, 0.8, ball()), (0.45, 0.5, ball(1700)), (0.75, 1, thump(90)), (0.95, 0.4, thump(70))),

    # Voices of the feed. Each lasts as long as its post says.
    "voice_1003": lambda: mix((0, 0.3, guitar("D3 A3 D4 F#4 A3 D4 " * 5)), (1, 1, say(
        "亲爱的你，今天也辛苦了。窗外的灯还亮着，有人和你一样，慢慢走在回家的路上。晚安。", 60, 135))),
    "voice_1017": lambda: mix((0, 1, say("这首歌，送给隔壁自习室的女孩。", 45)), (3.6, 0.8, guitar("G3 D4 G4 B4 A4 G4 D4 B3 G3"))),
    "voice_2003": lambda: say("有人还醒着吗？我刚煮了一碗面，分你一半。今天的月亮很圆。", 70, 140),
    "recording": lambda: say("喂，听得到吗？今晚的风很舒服，想讲给你听。", 50, 140),  # what the phone's recorder hears
    "voice_6": lambda: wind(17.2),
    "voice_7": lambda: rain(17.2),
    "show_128": lambda: mix((0, 0.4, guitar("D4 F#4 A4 D5 A4 F#4 " * 7)), (1.5, 1, say(
        "这里是小云穹电台，第一百二十八期。今天，想和远方的人，一起吃一碗汤圆。芝麻馅的，热的。", 50, 140))),
    "show_127": lambda: mix((0, 0.4, guitar("G3 B3 D4 G4 D4 B3 " * 6)), (1.5, 1, say(
        "这里是小云穹电台，第一百二十七期。这一首，送给隔壁自习室的女孩。祝你考试顺利。", 50, 140))),
}

LENGTHS = {"voice_1003": 17.2, "voice_1017": 9, "voice_2003": 8.5, "voice_6": 17.2, "voice_7": 17.2, "show_128": 18,
           "show_127": 16, "recording": 6,
           "couple_found_1": 3.8, "couple_found_2": 3.8, "couple_finish_1": 4, "couple_finish_2": 4, "couple_finish_3": 4,
           "billiards_music": 13.6}
LOUDNESS = {"billiards_music": 0.4}  # of those that others speak over


def write(name):
    sound = hall(SOUNDS[name]())
    if name in LENGTHS:
        size = int(LENGTHS[name] * RATE)
        sound = swell(np.pad(sound, (0, max(0, size - len(sound))))[:size], 0.01, 1)
    subprocess.run(["ffmpeg", "-loglevel", "error", "-y", "-f", "s16le", "-ar", str(RATE), "-ac", "1", "-i", "-",
                    "-b:a", "16k" if name in LENGTHS else "24k", "-map_metadata", "-1", "-fflags", "+bitexact", str(FOLDER / (name + ".mp3"))],
                   input=samples(level(sound, LOUDNESS.get(name, 1))), check=True)
    print(f"{name}.mp3  {len(sound) / RATE:.1f} s")


if __name__ == "__main__":
    for each in sys.argv[1:] or SOUNDS:
        write(each)
