"""What is heard in the dialogue scenes. Each sound lies in a bundle of its name."""
import math
import random

from synthesis import RATE, add_bell, add_reverb, add_tone, mix, note, silence, write


def publish(name, sides, peak, seconds=None):
    """Cut to its length, since the reverb needs more than three seconds to work in."""
    if seconds:
        count, fade = int(seconds * RATE), RATE // 5
        sides = [[value * min(1, (count - i) / fade) for i, value in enumerate(side[:count])] for side in sides]
    write(f"bundles/{name}/sounds/{name}", sides, peak)


def filtered_noise(seconds, pitch, width):
    """Band-pass filtered noise around a pitch, which may change: `pitch` takes the time."""
    sound, low, band = silence(seconds), 0.0, 0.0
    for i in range(len(sound)):
        f = 2 * math.sin(math.pi * min(pitch(i / RATE), RATE / 7) / RATE)
        low += f * band
        band += f * (random.uniform(-1, 1) - low - width * band)
        sound[i] = band * width
    return sound


def with_envelope(sound, level):
    return [sample * level(i / RATE) for i, sample in enumerate(sound)]


def key_turns():
    """Brass scrapes into the lock, two wards give way, and the bolt falls back."""
    random.seed(21)
    sound = silence(3.1)
    scrape = with_envelope(filtered_noise(0.3, lambda t: 3200 + 900 * math.sin(60 * t), 0.5), lambda t: 0.5 * math.sin(math.pi * t / 0.3))
    mix([sound, silence(3.1)], scrape, 0, 0.5, 0)
    for start, pitch, volume in ((0.34, 1900, 0.5), (0.47, 2300, 0.6), (0.62, 1500, 0.9)):
        for ratio in (1, 1.47, 2.32):
            add_tone(sound, start, pitch * ratio, volume / ratio, 0.0005, 0.012, 0.08)
    add_tone(sound, 0.63, 130, 1.2, 0.002, 0.045, 0.3)
    add_tone(sound, 0.63, 310, 0.5, 0.001, 0.03, 0.2)
    sides = [sound, sound[:]]
    add_reverb(sides, 0.012)
    publish("key-turns", sides, 0.5, 1.2)


def clock_strikes():
    """Three strokes from the tower, heard through the roof."""
    sides = [silence(6), silence(6)]
    for stroke in range(3):
        for side, detune in zip(sides, (0.999, 1.001)):
            start = 0.02 + 1.5 * stroke
            for ratio, part, decay in ((0.5, 0.5, 1.6), (1, 1, 1.1), (1.19, 0.5, 0.8), (1.5, 0.4, 0.6), (2, 0.9, 0.9), (2.66, 0.4, 0.5), (4, 0.3, 0.3)):
                add_tone(side, start, 196 * ratio * detune, part, 0.004, decay, 6 - start)
    publish("clock-strikes", sides, 0.55)


def thud():
    """Something heavy, in the next room, that should not be able to fall."""
    random.seed(23)
    sides = [silence(3.1), silence(3.1)]
    dust = with_envelope(filtered_noise(0.5, lambda t: 300 + 500 * math.exp(-t / 0.05), 0.9), lambda t: math.exp(-t / 0.07))
    for side in sides:
        for pitch, volume, decay in ((52, 0.9, 0.16), (78, 0.7, 0.1), (127, 0.5, 0.08), (340, 0.7, 0.06), (570, 0.5, 0.04)):
            add_tone(side, 0.01, pitch, volume, 0.003, decay, 1)
    mix(sides, dust, 0.01, 1.8)
    for start, place in ((0.31, 0.3), (0.42, 0.6), (0.5, 0.45)):  # what stood on it
        knock = silence(0.2)
        add_tone(knock, 0, 620 + 90 * place, 0.5, 0.001, 0.025, 0.15)
        mix(sides, knock, start, 1, place)
    add_reverb(sides, 0.02)
    publish("thud", sides, 0.7, 1.6)


def lift_bell():
    sides = [silence(2.4), silence(2.4)]
    for start, name, volume in ((0, "E6", 1), (0.34, "C6", 0.85)):
        for side in sides:
            add_bell(side, start, note(name), volume, 0.42)
    publish("lift-bell", sides, 0.45)


def phone_rings():
    """Two small bells and the clapper between them, twice."""
    sound = silence(2.6)
    for start in (0, 1.1):
        for blow in range(17):
            at, pitch = start + blow * 0.043, (1318, 1568)[blow % 2]
            for ratio, part in ((1, 1), (2.4, 0.5), (3.9, 0.2)):
                add_tone(sound, at, pitch * ratio, part, 0.0008, 0.11 / ratio, 0.6)
    publish("phone-rings", [sound, sound[:]], 0.4)


def whisper():
    """Words behind the wall, too soft to be understood: vowels are hisses at two pitches."""
    random.seed(27)
    sides = [silence(3.1), silence(3.1)]
    at = 0.05
    for vowel in ((700, 1200), (400, 2000), (320, 2300), (500, 900), (650, 1700), (350, 2200), (450, 850), (600, 1100)):
        length = random.uniform(0.15, 0.3)
        for pitch, volume in zip(vowel, (1, 0.8)):
            breath = filtered_noise(length, lambda t, p=pitch: p, 0.22)
            mix(sides, with_envelope(breath, lambda t: math.sin(math.pi * t / length) ** 1.4), at, volume, 0.2 + 0.25 * at)
        if random.random() < 0.6:
            mix(sides, with_envelope(filtered_noise(0.11, lambda t: 5200, 0.5), lambda t: math.sin(math.pi * t / 0.11)), at + length * 0.8, 0.5, 0.5)
        at += length * 0.95
    add_reverb(sides, 0.03)
    publish("whisper", sides, 0.3, 2.6)


def purr():
    """25 small strokes a second, in and out; out is lower."""
    random.seed(29)
    sound = silence(3.2)
    body = filtered_noise(3.2, lambda t: 520 if t % 1.6 < 0.75 else 430, 0.7)
    phase = soft = 0.0
    for i, breath in enumerate(body):
        time = i / RATE
        soft += 0.12 * (breath - soft)  # through fur
        part, isIn = time % 1.6, time % 1.6 < 0.75
        phase += (27 if isIn else 23) / RATE
        swell = math.sin(math.pi * (part / 0.75 if isIn else (part - 0.75) / 0.85)) ** 0.5
        stroke = math.exp(-((phase % 1 - 0.3) / 0.16) ** 2)
        sound[i] = swell * stroke * (soft * 3 + 0.3 * math.sin(2 * math.pi * 92 * time)) * (0.8 if isIn else 1)
    publish("purr", [sound, sound[:]], 0.45)


def crossfade_loop(sound, fade):
    """A loop without a seam: the last `fade` seconds go over into the first, after which it then begins."""
    count = int(fade * RATE)
    end = len(sound) - count
    for i in range(count):
        part = i / count * math.pi / 2
        sound[i] = sound[i] * math.sin(part) + sound[end + i] * math.cos(part)
    return sound[:end]


def rain():
    """On a street at night. To be looped."""
    random.seed(31)
    sides = []
    for _ in range(2):
        far = filtered_noise(9, lambda t: 900 + 120 * math.sin(2 * math.pi * t / 4), 1.3)
        near = filtered_noise(9, lambda t: 4200, 1.1)
        sides.append(crossfade_loop([a + 0.55 * b for a, b in zip(far, near)], 1))
    for _ in range(240):  # single drops, on stone and on the gutter
        drop, pitch = silence(0.06), random.choice((1500, 2100, 2900, 3800)) * random.uniform(0.8, 1.2)
        add_tone(drop, 0, pitch, random.uniform(0.05, 0.3), 0.0008, 0.006, 0.05)
        mix(sides, drop, random.uniform(0, 8), 1, random.random())
    publish("rain", sides, 0.4)


def ticking():
    """Tick and tock of the clock at the night desk. To be looped."""
    sides = [silence(4), silence(4)]
    for start, pitch in ((0, 1650), (1, 1240), (2, 1650), (3, 1240)):
        for side in sides:
            for ratio, part in ((1, 1), (1.63, 0.6), (2.9, 0.4)):
                add_tone(side, start, pitch * ratio, part, 0.0006, 0.008, 0.08)
            add_tone(side, start, 210, 0.6, 0.001, 0.025, 0.15)
    add_reverb(sides, 0.01)
    publish("ticking", sides, 0.3)
