"""The small sounds of the interface and the levels, and the music of the films."""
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


def page():
    """Noise through a band that rises while the page lifts and falls while it lies down."""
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
    """Two dull knocks, the second one lower: no, but no harm done."""
    sound = silence(0.5)
    for start, pitch in ((0, 196), (0.11, 147)):
        add_tone(sound, start, pitch, 1, 0.004, 0.06, 0.35)
        add_tone(sound, start, pitch * 1.41, 0.3, 0.003, 0.03, 0.2)
        add_tone(sound, start, pitch * 2.76, 0.15, 0.002, 0.015, 0.1)
    write("sounds/SFX/HO_SFX_DRN_Wrong_001", [sound], 0.45)
