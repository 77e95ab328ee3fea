"""What the places of the game sound like while one searches or looks around: quiet, and to be looped for minutes."""
import math
import random

from places import crossfade_loop, filtered_noise
from synthesis import RATE, add_tone, mix, silence, write


def publish(name, sound, loudness=0.016, dullness=2):
    """All equally loud, on average. What is dull needs only every second or fourth sample."""
    few = [sum(sound[i:i + dullness]) / dullness for i in range(0, len(sound) - dullness + 1, dullness)]
    average = math.sqrt(sum(value * value for value in few) / len(few))
    write(f"sounds/Ambience/{name}", [few], max(map(abs, few)) * loudness / average, RATE // dullness)


def noise(seconds, pitch, width, level=lambda t: 1):
    """A loop of it. `pitch` and `level` take the time and return to their beginning after `seconds`."""
    sound = filtered_noise(seconds + 1, pitch, width)
    sound = crossfade_loop([value * level(i / RATE) for i, value in enumerate(sound)], 1)
    soft, part = 0.0, 2 * math.pi * max(pitch(0), pitch(seconds / 2)) / RATE
    for i in range(-RATE // 10, len(sound)):  # a low-pass, from the end into the beginning: hiss tires
        soft += part * (sound[i] - soft)
        if i >= 0:
            sound[i] = soft
    return sound


def wave(time, seconds):
    """From 0 to 1 and back."""
    return 0.5 - 0.5 * math.cos(2 * math.pi * time / seconds)


def surf():
    """Two waves, a long one and a short one. They hiss while they run out."""
    random.seed(41)
    deep = noise(15, lambda t: 260 + 240 * wave(t, 7.5), 0.9, lambda t: 0.5 + 0.5 * wave(t, 7.5))
    foam = noise(15, lambda t: 1500 + 700 * wave(t, 15), 1.1, lambda t: 0.35 * wave(t + 6.3, 7.5) ** 3 * (0.6 + 0.4 * wave(t, 15)))
    publish("surf", [a + b for a, b in zip(deep, foam)])


def fountain():
    random.seed(42)
    sound = [0.25 * value for value in noise(11, lambda t: 1500, 1.2)]
    for _ in range(420):
        pitch = random.choice((520, 640, 810, 980, 1240)) * random.uniform(0.94, 1.06)
        add_tone(sound, random.uniform(0, 11), pitch, random.uniform(0.01, 0.07), 0.004, 0.018, 0.07)
    publish("fountain", sound)


def fire():
    """It breathes, and now and then something in it snaps."""
    random.seed(43)
    sound = noise(13, lambda t: 170 + 60 * wave(t, 6.5), 0.8, lambda t: 0.7 + 0.3 * wave(t, 13 / 5))
    for _ in range(150):
        at, loud = random.choice((0, 3.1, 4.4, 8.6, 11)) + random.expovariate(0.6), random.random() ** 4
        snap = [value * math.exp(-i / RATE / 0.004) for i, value in enumerate(filtered_noise(0.03, lambda t: 1100 + 1700 * loud, 0.8))]
        mix([sound], snap, at % 13, 0.1 + 0.3 * loud, 0)
    publish("fire", sound)


def rain_outside():
    """Behind a door or a window."""
    random.seed(44)
    sound = noise(12, lambda t: 620 + 60 * wave(t, 6), 1.2, lambda t: 0.85 + 0.15 * wave(t, 4))
    for _ in range(130):  # on the sill
        add_tone(sound, random.uniform(0, 12), random.uniform(420, 900), random.uniform(0.02, 0.16), 0.001, 0.012, 0.05)
    publish("rain-outside", sound, dullness=4)


def night_wind():
    random.seed(45)
    low = noise(18, lambda t: 210 + 90 * wave(t, 18), 0.5, lambda t: 0.5 + 0.5 * wave(t, 9))
    high = noise(18, lambda t: 470 + 190 * wave(t + 5, 18), 0.22, lambda t: 0.4 * wave(t + 3, 6) * wave(t, 18))
    publish("night-wind", [a + b for a, b in zip(low, high)], dullness=4)


def cellar():
    """Drops that fall far away, and what the walls say to them."""
    random.seed(46)
    sound = noise(16, lambda t: 130 + 30 * wave(t, 16), 0.6)
    for at, pitch in ((1.2, 1050), (4.9, 880), (6.1, 1180), (10.4, 940), (13.7, 1050)):
        for echo in range(5):
            add_tone(sound, at + 0.17 * echo, pitch, 0.3 * 0.5 ** echo, 0.004, 0.05, 0.3)
    publish("cellar", sound, 0.013, dullness=4)


def old_house():
    """Air in the chimney, and wood that settles for the night."""
    random.seed(47)
    sound = noise(19, lambda t: 190 + 50 * wave(t, 9.5), 0.5, lambda t: 0.7 + 0.3 * wave(t, 19))
    for at, pitch in ((2.3, 210), (2.52, 260), (9.8, 180), (15.1, 230), (15.6, 205), (15.74, 250)):
        for ratio, part in ((1, 1), (2.3, 0.5), (4.1, 0.2)):
            add_tone(sound, at, pitch * ratio, 0.2 * part, 0.002, 0.03 / ratio ** 0.5, 0.2)
    publish("old-house", sound, 0.013, dullness=4)
