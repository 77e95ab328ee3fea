"""The small sounds of the UI and the levels, and some quiet music."""
import math
import random

from synthesis import RATE, add_bell, add_tone, note, silence, write


def click():
    sound = silence(0.09)
    add_tone(sound, 0, 1350, 1, 0.001, 0.008, 0.06)
    add_tone(sound, 0, 420, 0.8, 0.002, 0.016, 0.08)
    write("sounds/SFX/click", [sound], 0.45)


def chime():
    sound = silence(1.8)
    for start, name in ((0, "G5"), (0.09, "C6"), (0.18, "E6")):
        add_bell(sound, start, note(name), 1, 0.38)
    write("sounds/SFX/chime", [sound], 0.5)


def sfx002():
    """What the developers' console plays to hear whether effects can be heard."""
    sound = silence(0.9)
    for start, name in ((0, "C6"), (0.12, "G5")):
        add_bell(sound, start, note(name), 1, 0.2)
    write("sounds/SFX/sfx002", [sound], 0.5)


def page():
    """Band-pass filtered noise: the band rises while the page lifts and falls while it lies down."""
    random.seed(3)
    sound, low, band = silence(0.55), 0.0, 0.0
    for i in range(len(sound)):
        time = i / RATE
        lift = math.exp(-((time - 0.14) / 0.07) ** 2)
        fall = math.exp(-((time - 0.36) / 0.05) ** 2)
        pitch = 1200 + 2600 * lift + 900 * fall
        f = 2 * math.sin(math.pi * pitch / RATE)
        low += f * band
        band += f * (random.uniform(-1, 1) - low - 0.9 * band)
        crackle = 1 + 0.4 * math.sin(2 * math.pi * 31 * time) * math.sin(2 * math.pi * 47 * time)
        sound[i] = band * crackle * (lift + 0.7 * fall) * min(1, (0.55 - time) / 0.05)
    write("sounds/SFX/page", [sound], 0.35)
    write("bundles/page/sounds/page", [sound], 0.35)  # for dialogue scenes


def calm():
    """Four slow chords under a few plucked notes, 72 beats a minute."""
    beat = 60 / 72
    sides = [silence(16 * beat), silence(16 * beat)]
    chords = (("F2", "C4", "E4", "A4"), ("A2", "C4", "E4", "G4"), ("D2", "D4", "F4", "A4"), ("G2", "B3", "D4", "G4"))
    for bar, chord in enumerate(chords):
        for index, name in enumerate(chord):
            for side, detune in zip(sides, (0.9985, 1.0015)):
                pitch = note(name) * detune
                volume = 0.5 if index == 0 else 0.22
                add_tone(side, bar * 4 * beat, pitch, volume, 0.9, 2.6, 6)
                add_tone(side, bar * 4 * beat, pitch * 2, volume * 0.2, 1.4, 2, 6)

    melody = ((0, "A5"), (1.5, "G5"), (2, "E5"), (4, "C5"), (5.5, "D5"), (6, "E5"), (8, "A5"), (9.5, "F5"), (10, "D5"),
              (12, "G5"), (13.5, "D5"), (14, "B4"))
    for index, (at, name) in enumerate(melody):
        left = 0.65 if index % 2 else 0.35
        for side, part, echo in ((sides[0], left, 0.75), (sides[1], 1 - left, 1.25)):
            add_bell(side, at * beat, note(name), 0.4 * part, 0.5)
            add_bell(side, (at + echo) * beat, note(name), 0.09, 0.4)
    write("sounds/Music/calm", sides, 0.6)


def finds():
    """Seven steps upwards, each with a little more light in it: one for every find of a series."""
    for step, name in enumerate(("C5", "D5", "E5", "G5", "A5", "C6", "E6")):
        sound, pitch = silence(0.9), note(name)
        add_tone(sound, 0, pitch / 2, 0.5, 0.002, 0.05, 0.3)
        add_bell(sound, 0, pitch, 0.8, 0.12)
        add_bell(sound, 0.055, pitch * 1.5, 0.7, 0.14 + 0.01 * step)
        for spark in range(step):
            add_bell(sound, 0.11 + 0.04 * spark, pitch * (2, 2.5, 3)[spark % 3], 0.12, 0.08)
        write(f"sounds/SFX/SFX_HO_ClickSuccess_0{step}", [sound], 0.42)


def wrong():
    """Two knocks on wood, the second one lower: no, but no harm done. High enough for the speaker of a phone."""
    sound = silence(0.5)
    for start, name in ((0, "A4"), (0.12, "E4")):
        add_tone(sound, start, note(name) / 2, 0.35, 0.004, 0.06, 0.35)
        for ratio, part in ((1, 1), (2.76, 0.5), (5.4, 0.1)):
            add_tone(sound, start, note(name) * ratio, part, 0.002, 0.08 / ratio ** 0.4, 0.35)
    write("sounds/SFX/HO_SFX_DRN_Wrong_001", [sound], 0.5)


def failed():
    """The clockwork runs down: four notes, each later than one expects."""
    sound = silence(2)
    for start, name in ((0, "E5"), (0.2, "C5"), (0.46, "A4"), (0.82, "E4")):
        add_bell(sound, start, note(name), 0.7, 0.24)
        add_tone(sound, start, note(name) / 2, 0.3, 0.004, 0.14, 0.7)
    write("sounds/SFX/failed", [sound], 0.42)


def won():
    """Three steps up and the chord they lead to, for a level that is won."""
    sound = silence(2)
    for start, name in ((0, "G4"), (0.1, "C5"), (0.2, "E5")):
        add_bell(sound, start, note(name), 0.6, 0.14)
    for name, volume in (("C5", 0.5), ("G5", 0.8), ("C6", 0.5), ("E6", 0.3)):
        add_bell(sound, 0.34, note(name), volume, 0.36)
    write("sounds/SFX/won", [sound], 0.5)


def tick():
    """A level's clock in its last seconds."""
    sound = silence(0.1)
    for ratio, part in ((1, 1), (1.63, 0.6), (2.9, 0.3)):
        add_tone(sound, 0, 1240 * ratio, part, 0.0006, 0.01, 0.09)
    write("sounds/SFX/tick", [sound], 0.35)


def flutter():
    """A bird leaves its cage: five beats of its wings, softer and softer."""
    random.seed(13)
    sound, low, band = silence(0.42), 0.0, 0.0
    for i in range(len(sound)):
        time = i / RATE
        beat = time / 0.075 % 1
        f = 2 * math.sin(math.pi * (1700 - 900 * beat) / RATE)
        low += f * band
        band += f * (random.uniform(-1, 1) - low - 0.8 * band)
        sound[i] = band * math.exp(-((beat - 0.35) / 0.18) ** 2) * math.exp(-time / 0.16) * min(1, (0.42 - time) / 0.05)
    write("sounds/SFX/flutter", [sound], 0.3)


def drone_full():
    """A hand bell, twice: somebody waits at the lift."""
    sound = silence(0.9)
    for start, volume in ((0, 0.8), (0.13, 1)):
        add_bell(sound, start, note("B5"), volume, 0.16)
        add_bell(sound, start, note("F#6"), 0.5 * volume, 0.1)
    write("sounds/SFX/drone-full", [sound], 0.3)


def freeze():
    """Frost that runs over a window, from the high notes down."""
    random.seed(7)
    sound = silence(1.9)
    for step, name in enumerate(("E7", "B6", "G6", "E6", "B5")):
        add_bell(sound, 0.05 * step, note(name), 0.7, 0.2 + 0.05 * step)
    for _ in range(16):
        add_bell(sound, random.uniform(0, 0.7), note("E6") * random.uniform(2, 4), 0.12, 0.05)
    write("sounds/SFX/freeze", [sound], 0.4)


def belt_rewinds():
    """A ratchet that runs faster and faster, and a note that says it is done."""
    sound, start = silence(1.4), 0.0
    for tooth in range(14):
        add_tone(sound, start, 900 + 40 * tooth, 0.6, 0.001, 0.006, 0.04)
        add_tone(sound, start, 260 + 15 * tooth, 0.5, 0.001, 0.012, 0.06)
        start += 0.05 - 0.0027 * tooth
    for at, name in ((start, "G5"), (start + 0.06, "C6")):
        add_bell(sound, at, note(name), 0.8, 0.2)
    write("sounds/SFX/belt-rewinds", [sound], 0.4)


def coins():
    """A handful of coins that lands in a purse, each a little later than one expects."""
    random.seed(11)
    sound = silence(0.9)
    for coin in range(9):
        start = 0.03 + 0.042 * coin + random.uniform(0, 0.02)
        pitch = random.choice((2640, 2960, 3320, 3950)) * random.uniform(0.98, 1.02)
        volume = 0.9 - 0.06 * coin
        for ratio, part in ((1, 1), (1.51, 0.6), (2.42, 0.3)):
            add_tone(sound, start, pitch * ratio, volume * part, 0.001, 0.035 / ratio, 0.2)
    add_bell(sound, 0.4, note("E6"), 0.5, 0.1)
    write("sounds/SFX/coins", [sound], 0.38)


def purchase():
    """The drawer of an old till: a knock, its bell, and the change."""
    sound = silence(1.5)
    add_tone(sound, 0, 160, 1, 0.002, 0.03, 0.15)
    add_tone(sound, 0.06, 240, 0.6, 0.002, 0.02, 0.12)
    for start, name, volume in ((0.1, "B5", 0.8), (0.1, "E6", 0.7), (0.22, "G#6", 0.6)):
        add_bell(sound, start, note(name), volume, 0.28)
    for coin, pitch in enumerate((3100, 3600, 2900)):
        add_tone(sound, 0.34 + 0.06 * coin, pitch, 0.3, 0.001, 0.03, 0.15)
    write("sounds/SFX/purchase", [sound], 0.45)


def level_up():
    """Four steps up a staircase, and the lights go on."""
    sound = silence(2.6)
    for start, name in ((0, "C5"), (0.11, "E5"), (0.22, "G5"), (0.33, "C6")):
        add_bell(sound, start, note(name), 0.7, 0.22)
        add_tone(sound, start, note(name) / 2, 0.35, 0.004, 0.12, 0.6)
    for name in ("C4", "G4", "E5", "C6"):
        add_tone(sound, 0.46, note(name), 0.42, 0.03, 0.6, 2)
        add_tone(sound, 0.46, note(name) * 2.003, 0.12, 0.05, 0.4, 2)
    for spark, name in enumerate(("E6", "G6", "C7", "G6", "E7")):
        add_bell(sound, 0.55 + 0.09 * spark, note(name), 0.2, 0.2)
    write("sounds/SFX/level-up", [sound], 0.5)


def chest():
    """A lid that creaks, and what shines below it."""
    sound, phase = silence(2.1), 0.0
    for i in range(int(0.42 * RATE)):
        time = i / RATE
        phase += (70 + 90 * time + 12 * math.sin(2 * math.pi * 9 * time)) / RATE
        creak = math.exp(-((phase % 1) / 0.16) ** 2) * math.sin(2 * math.pi * 620 * time)
        sound[i] += 0.5 * creak * math.sin(math.pi * time / 0.42)
    add_tone(sound, 0.42, 110, 1, 0.002, 0.05, 0.3)
    for spark, name in enumerate(("G5", "B5", "D6", "G6", "B6", "D7")):
        add_bell(sound, 0.46 + 0.055 * spark, note(name), 0.55 - 0.05 * spark, 0.3)
    write("sounds/SFX/chest", [sound], 0.45)
