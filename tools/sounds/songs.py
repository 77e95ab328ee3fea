"""The music of the commanders' albums. Each song ends where it can begin again."""
import random

from synthesis import RATE, add_reverb, bowed, mix, musicbox, note, piano, plucked, silence, write


def played(line, beat, start=0):
    """"E5:1.5 -:1 C5" as (seconds, name, length in beats); a note without a length takes one beat."""
    at = start
    for word in line.split():
        name, _, length = word.partition(":")
        length = float(length or 1)
        if name != "-":
            yield at * beat, name, length
        at += length


def shifted(name, octaves):
    return name[:-1] + str(int(name[-1]) + octaves)


def strum(sides, strings, at, length, looseness, volume):
    """The upper strings of a chord, side by side and not quite together."""
    for place, string in zip((0.25, 0.35, 0.45), strings):
        mix(sides, plucked(string, length), at + random.uniform(0, looseness), volume, place)


def tick(sides, start, interval, volumes):
    """The spring of the clockwork."""
    for step, volume in enumerate(volumes):
        mix(sides, plucked("C7", 0.05, 0.3), start + step * interval, volume, 0.8)


def publish(name, sides, peak):
    """In a bundle of its own, with a sample for those who do not own the album."""
    write(f"bundles/{name}/sounds/{name}", sides, peak)
    length, fade = 15 * RATE, 2 * RATE
    sample = [[value * min(1, (length - i) / fade) for i, value in enumerate(side[:length])] for side in sides]
    write(f"bundles/{name}-sample/sounds/{name}-sample", sample, peak)


def first_drops():
    """A late piano, and rain that only begins. 16 bars at 66 beats a minute."""
    beat = 60 / 66
    random.seed(11)
    sides = [silence(64 * beat), silence(64 * beat)]
    bars = (
        # left hand      right hand
        ("F2 C3 A3 E4", "E5:1.5 C5:.5 A4 C5"),
        ("G2 D3 B3 E4", "D5:3 B4:.5 D5:.5"),
        ("E2 B2 G3 D4", "G5:1.5 E5:.5 B4 D5"),
        ("A2 E3 C4 G4", "C5:3 A4:.5 C5:.5"),
        ("D2 A2 F3 C4", "F5:1.5 E5:.5 D5 A4"),
        ("G2 D3 F3 B3", "F5 E5:.5 D5:1.5 B4"),
        ("C2 G2 E3 B3", "E5:2 G5:2"),
        ("C2 G2 E3 Bb3", "-:2 C5:.5 E5:.5 G5"),
        ("F2 C3 A3 E4", "A5:1.5 G5:.5 E5 C5"),
        ("G2 D3 B3 F4", "B5 A5:.5 G5:1.5 D5"),
        ("G#2 E3 B3 D4", "B5:2 G#5 E5"),
        ("A2 E3 C4 G4", "C6:2 B5:.5 A5:.5 E5"),
        ("F2 C3 A3 E4", "A5:1.5 G5:.5 E5 C5"),
        ("F2 C3 G#3 D4", "G#5:2 F5 D5"),
        ("G2 E3 B3 D4", "G5:1.5 E5:.5 C5 D5"),
        ("C2 G2 E3 D4", "E5:4"),
    )
    for bar, (left, right) in enumerate(bars):
        chord = left.split()
        for eighth, finger in enumerate((0, 1, 2, 3, 2, 1, 2, 1)):
            at = (bar * 4 + eighth / 2) * beat + random.uniform(0, 0.012)
            mix(sides, piano(chord[finger]), at, (0.5 if eighth == 0 else 0.26) * random.uniform(0.85, 1.1), 0.4)
        for at, name, length in played(right, beat, bar * 4):
            mix(sides, piano(name), at + random.uniform(0, 0.015), (0.62 if length > 1 else 0.5), 0.58)
        for _ in range(3):  # drops, high and far apart, in the harmony of the bar
            name = random.choice(chord[1:])
            drop = name[:-1] + random.choice("67")
            at = (bar * 4 + random.randrange(16) / 4) * beat + random.uniform(0, 0.03)
            mix(sides, musicbox(drop), at, random.uniform(0.02, 0.07), random.uniform(0.05, 0.95))
    add_reverb(sides, 0.06)
    publish("first-drops", sides, 0.6)


def winding_up():
    """A clockwork waltz for plucked strings, a music box and a cello. 40 bars at 126 beats a minute."""
    beat = 60 / 126
    random.seed(5)
    sides = [silence(120 * beat), silence(120 * beat)]
    chords = {
        "Am": "A2 E3 C4 E4", "Dm": "D3 F3 A3 D4", "E7": "E2 G#3 D4 E4", "F": "F2 F3 A3 C4", "C": "C3 G3 C4 E4",
        "G7": "G2 F3 B3 D4", "D7": "F#2 F#3 C4 D4",
    }
    theme = "A4 C5 E5 A5:2 G#5 A5 F5 D5 F5:2 E5 "
    verse = "Am Am Dm Dm E7 E7 Am E7", theme + "D5 B4 G#4 B4:2 C5 A4 C5 B4 E5 -:2"
    answer = "Am Am Dm Dm F E7 Am Am", theme + "C5 A4 F4 G#4 B4 E5 A5 E5 C5 A4 -:2"
    middle = "C G7 G7 C F C D7 E7", "G5:2 E5 F5:2 D5 D5:2 B4 C5:3 A5:2 F5 G5:2 E5 F#5:2 A5 G#5:3"
    coda = "Dm Am E7 Am Dm Am E7 Am", "F5:2 A5 E5:2 A5 D5 B4 G#4 A4:2 C5 F5 E5 D5 C5 B4 A4 G#4 B4 E5 A4 -:2"
    for part, (harmony, tune) in enumerate((verse, answer, middle, answer, coda)):
        first = part * 24
        for bar, name in enumerate(harmony.split()):
            bass, *others = chords[name].split()
            at = (first + bar * 3) * beat
            mix(sides, plucked(bass, 1.6, 0.6), at, 0.9, 0.5)
            for step in (1, 2):
                strum(sides, others, at + step * beat, 1, 0.012, 0.24)
            tick(sides, at, beat, (0.2, 0.12, 0.12))
        for at, name, length in played(tune, beat, first):
            if part == 2:
                mix(sides, bowed(shifted(name, -1), length * beat * 0.95), at, 0.16, 0.6)
                mix(sides, musicbox(name), at, 0.1, 0.8)
            else:
                mix(sides, plucked(name, 1.6, 0.4), at + random.uniform(0, 0.01), 0.6, 0.65)
            if part > 2:
                mix(sides, musicbox(shifted(name, 1)), at, 0.09, 0.8)
    add_reverb(sides, 0.055)
    publish("winding-up", sides, 0.9)


def lamp_out():
    """The same piano an hour later, slower, with a cello below. 12 bars at 54 beats a minute."""
    beat = 60 / 54
    random.seed(12)
    sides = [silence(48 * beat), silence(48 * beat)]
    bars = (
        # left hand      right hand           cello
        ("D2 A2 F3 E4", "A4:2 D5:1.5 E5:.5", "D3"),
        ("Bb2 F3 D4 F4", "F5:3 E5:.5 D5:.5", "D3"),
        ("F2 C3 A3 E4", "C5:2 E5 A4", "C3"),
        ("C2 G2 E3 D4", "G4:3 -", "E3"),
        ("G2 D3 Bb3 F4", "Bb4:2 D5:1.5 F5:.5", "D3"),
        ("D2 A2 F3 C4", "E5:1.5 D5:.5 A4:2", "F3"),
        ("E2 Bb2 G3 D4", "G5:2 F5 E5", "G3"),
        ("A2 E3 C#4 G4", "C#5:3 A4", "E3"),
        ("D2 A2 F3 E4", "A4:2 D5:1.5 E5:.5", "F3"),
        ("Bb2 F3 D4 A4", "F5:1.5 G5:.5 A5:2", "D3"),
        ("G2 D3 Bb3 E4", "G5 F5 E5 C#5", "Bb2"),
        ("D2 A2 F3 E4", "D5:4", "A2"),
    )
    for bar, (left, right, below) in enumerate(bars):
        for quarter, finger in enumerate(left.split()):
            at = (bar * 4 + quarter) * beat + random.uniform(0, 0.015)
            mix(sides, piano(finger), at, (0.46 if quarter == 0 else 0.26) * random.uniform(0.85, 1.1), 0.4)
        for at, name, length in played(right, beat, bar * 4):
            mix(sides, piano(name), at + random.uniform(0, 0.02), (0.58 if length > 1 else 0.46), 0.58)
        mix(sides, bowed(below, 3.8 * beat), bar * 4 * beat, 0.09, 0.7)
    add_reverb(sides, 0.07)
    publish("lamp-out", sides, 0.6)


def kettle_on():
    """The piano while the water gets hot, and a cello that joins in the middle. 24 bars at 76 beats a minute."""
    beat = 60 / 76
    random.seed(13)
    sides = [silence(96 * beat), silence(96 * beat)]
    bars = (
        # left hand      right hand                cello
        ("G2 D3 A3 B3", "B4:1.5 D5:.5 G5:2", ""),
        ("E2 B2 G3 D4", "E5:1.5 D5:.5 B4:2", ""),
        ("C3 G3 B3 E4", "C5 E5 G5:1.5 E5:.5", ""),
        ("D2 A2 F#3 C4", "D5:3 -", ""),
        ("G2 D3 A3 B3", "B4:1.5 D5:.5 G5:1.5 A5:.5", ""),
        ("B2 F#3 A3 D4", "F#5:1.5 D5:.5 B4:2", ""),
        ("A2 E3 G3 C4", "C5 B4:.5 C5:.5 E5:2", ""),
        ("D2 A2 G3 C4", "D5:2 A4:2", ""),
        ("E2 B2 G3 B3", "G5:1.5 F#5:.5 E5 B4", "E3"),
        ("C3 G3 C4 E4", "E5:1.5 D5:.5 C5:2", "G3"),
        ("B2 G3 B3 D4", "D5 B4 G4 B4", "G3"),
        ("F#2 D3 A3 D4", "A4:3 B4:.5 C5:.5", "F#3"),
        ("E2 B2 G3 B3", "B4 E5 G5 B5", "G3"),
        ("C3 G3 C4 E4", "A5:1.5 G5:.5 E5:2", "E3"),
        ("A2 E3 G3 C4", "C5 E5 G5:1.5 E5:.5", "C3"),
        ("D2 A2 F#3 C4", "F#5:2 D5 C5", "D3"),
        ("G2 D3 A3 B3", "B4:1.5 D5:.5 G5:2", "D3"),
        ("E2 B2 G3 D4", "E5:1.5 G5:.5 B5:2", "E3"),
        ("C3 G3 B3 E4", "A5 G5 E5:2", "G3"),
        ("C3 G3 A3 Eb4", "Eb5:1.5 D5:.5 C5:2", "G3"),
        ("D2 G3 B3 D4", "D5:1.5 B4:.5 G4:2", ""),
        ("E2 B2 G3 D4", "B4 D5 E5 G5", ""),
        ("D2 A2 G3 C4", "A4:1.5 G4:.5 A4 F#4", ""),
        ("G2 D3 A3 B3", "G4:4", ""),
    )
    for bar, (left, right, below) in enumerate(bars):
        chord = left.split()
        for eighth, finger in enumerate((0, 2, 1, 3, 2, 3, 1, 2)):
            at = (bar * 4 + eighth / 2) * beat + random.uniform(0, 0.012)
            mix(sides, piano(chord[finger]), at, (0.42 if eighth == 0 else 0.22) * random.uniform(0.85, 1.1), 0.4)
        for at, name, length in played(right, beat, bar * 4):
            mix(sides, piano(name), at + random.uniform(0, 0.015), (0.6 if length > 1 else 0.5), 0.58)
        if below:
            mix(sides, bowed(below, 3.8 * beat), bar * 4 * beat, 0.08, 0.7)
    add_reverb(sides, 0.06)
    publish("kettle-on", sides, 0.6)


def spare_spring():
    """The quartet in a hurry: a polka for plucked strings and a music box. 48 bars at 138 beats a minute."""
    beat = 60 / 138
    random.seed(6)
    sides = [silence(96 * beat), silence(96 * beat)]
    chords = {"C": "C3 G3 C4 E4", "G7": "G2 F3 B3 D4", "F": "F2 F3 A3 C4", "Am": "A2 E3 A3 C4", "D7": "D3 F#3 A3 C4",
              "G": "G2 D3 G3 B3", "E7": "E2 G#3 B3 D4", "Dm": "D3 F3 A3 D4"}
    verse = ("C C G7 G7 G7 G7 C C",
             "E5:.5 F5:.5 G5 G5 E5 F5:.5 E5:.5 D5 D5:2 D5:.5 E5:.5 F5 F5 D5 E5:.5 D5:.5 C5 C5:2")
    answer = ("C C F F G7 G7 C C",
              "E5:.5 F5:.5 G5 C6 G5 A5:.5 G5:.5 F5 A5:2 G5:.5 F5:.5 E5:.5 D5:.5 B4 D5 C5 E5 C5:2")
    middle = ("Am Am E7 E7 Dm Am E7 Am",
              "A5 E5:.5 C5:.5 A4 C5 B4 E5:.5 D5:.5 G#4:2 F5 D5:.5 F5:.5 E5 C5 D5:.5 C5:.5 B4 A4:2")
    way = ("G G D7 D7 G G D7 G7",
           "B4:.5 D5:.5 G5 B5 G5 A5:.5 F#5:.5 D5 A5:2 B5:.5 A5:.5 G5 D5 G5 F#5:.5 E5:.5 D5 F5:2")
    for part, (harmony, tune) in enumerate((verse, answer, middle, way, verse, answer)):
        first = part * 16
        for bar, name in enumerate(harmony.split()):
            bass, *others = chords[name].split()
            at = (first + bar * 2) * beat
            mix(sides, plucked(bass, 1.2, 0.6), at, 0.9, 0.5)
            for step, volume in ((0.5, 0.22), (1, 0.13), (1.5, 0.22)):
                strum(sides, others, at + step * beat, 0.8, 0.01, volume)
            tick(sides, at, beat / 2, (0.18, 0.09, 0.09, 0.09))
        for at, name, length in played(tune, beat, first):
            mix(sides, plucked(name, 1.2, 0.4), at + random.uniform(0, 0.008), 0.58, 0.65)
            if part in (2, 5):
                mix(sides, musicbox(shifted(name, 1)), at, 0.09, 0.8)
            if part == 3:
                mix(sides, bowed(shifted(name, -1), length * beat * 0.95), at, 0.14, 0.6)
    add_reverb(sides, 0.05)
    publish("spare-spring", sides, 0.9)


def deep_and_dark():
    """Not of an album: what the cellar hums. 8 bars at 48 beats a minute."""
    beat = 60 / 48
    random.seed(3)
    sides = [silence(32 * beat), silence(32 * beat)]
    for bar, (low, high) in enumerate((
            ("D2", "A2"), ("D2", "Bb2"), ("C2", "G2"), ("D2", "A2"), ("F2", "C3"), ("Bb2", "F3"), ("A2", "E3"), ("D2", "A2"))):
        at = bar * 4 * beat
        mix(sides, bowed(low, 4.2 * beat), at, 0.4, 0.4)
        mix(sides, bowed(high, 4.2 * beat), at, 0.24, 0.6)
        mix(sides, musicbox(random.choice(("D5", "F5", "A5"))), at + random.randrange(1, 4) * beat, 0.1, random.random())
    add_reverb(sides, 0.08)
    write("bundles/deepanddark/sounds/deepanddark", sides, 0.6)
