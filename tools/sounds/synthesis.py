"""Instruments, and what makes a sound file of them. A sound is a list of samples, one list for each side."""
import ctypes
import functools
import math
import os
import random
import zlib

RATE = 44100
CONTENT = os.path.join(os.path.dirname(__file__), "../../content")
LIBRARY = ctypes.CDLL("libsndfile.so.1")
LIBRARY.sf_open.restype = ctypes.c_void_p
MIRRORED = bytes(int(f"{byte:08b}"[::-1], 2) for byte in range(256))


class Info(ctypes.Structure):
    _fields_ = [("frames", ctypes.c_int64), ("rate", ctypes.c_int), ("channels", ctypes.c_int),
                ("format", ctypes.c_int), ("sections", ctypes.c_int), ("seekable", ctypes.c_int)]


def write(name, channels, peak, rate=RATE):
    """Into content/, with the loudest sample at `peak`. Effects become FLAC, which opens far faster: they
    are opened at every start and every press. Music becomes OGG, which is smaller."""
    loudest = max(abs(sample) for channel in channels for sample in channel)
    samples = [sample * peak / loudest for frame in zip(*channels) for sample in frame]
    extension, format = (".flac", 0x170002) if "/SFX/" in name else (".ogg", 0x200060)
    path = os.path.join(CONTENT, name + extension)
    with open(os.memfd_create("encoded"), "rb") as encoded:
        inMemory = f"/dev/fd/{encoded.fileno()}"
        file = open_sound(inMemory, 0x20, Info(0, rate, len(channels), format, 0, 0))
        for start in range(0, len(samples), 8192):
            piece = samples[start:start + 8192]
            LIBRARY.sf_write_float(file, (ctypes.c_float * len(piece))(*piece), ctypes.c_int64(len(piece)))
        LIBRARY.sf_close(file)
        # Players download each file that changes, and another encoder writes the same sound in other bytes.
        if decoded(inMemory, len(samples)) == decoded(path, len(samples)):
            return
        os.makedirs(os.path.dirname(path), exist_ok=True)
        with open(path, "wb") as target:
            target.write(encoded.read() if extension == ".flac" else without_serial(encoded.read()))


def open_sound(path, mode, info):
    return ctypes.c_void_p(LIBRARY.sf_open(path.encode(), mode, ctypes.byref(info)))


def decoded(path, count):
    """How long it is, its rate, its channels and the first samples; nothing of a file that is missing."""
    info, samples = Info(), (ctypes.c_float * count)()
    file = open_sound(path, 0x10, info)
    LIBRARY.sf_read_float(file, samples, ctypes.c_int64(count))
    LIBRARY.sf_close(file)
    return info.frames, info.rate, info.channels, bytes(samples)


def without_serial(ogg):
    """The encoder takes the serial number of a stream from the clock. Each page repeats it, and has a checksum."""
    pages, start = bytearray(ogg), 0
    while start < len(pages):
        segments = start + 27
        end = segments + pages[start + 26]
        end += sum(pages[segments:end])
        pages[start + 14:start + 18] = pages[start + 22:start + 26] = bytes(4)
        # That of zlib, but with the bits of each byte in the opposite order.
        checksum = zlib.crc32(pages[start:end].translate(MIRRORED), 0xFFFFFFFF) ^ 0xFFFFFFFF
        pages[start + 22:start + 26] = checksum.to_bytes(4, "big").translate(MIRRORED)
        start = end
    return pages


def silence(seconds):
    return [0.0] * int(seconds * RATE)


def note(name):
    """"A4" is 440 Hz, "G#4" and "Bb4" lie beside it."""
    step = " C D EF G A B".index(name[0]) + name.count("#") - name.count("b")
    return 440 * 2 ** ((step - 10) / 12 + int(name[-1]) - 4)


# ---- Single tones. What reaches beyond the end goes on at the beginning, so loops have no seam.

def add_tone(to, start, pitch, volume, attack, decay, length):
    """A sine with an envelope: it swells and fades."""
    first = int(start * RATE)
    step = 2 * math.pi * pitch / RATE
    for i in range(int(length * RATE)):
        time = i / RATE
        level = min(1, time / attack) * math.exp(-time / decay) * min(1, (length - time) / 0.02)
        to[(first + i) % len(to)] += volume * level * math.sin(step * i)


def add_bell(to, start, pitch, volume, decay):
    for ratio, part in ((1, 1), (2, 0.35), (3.01, 0.12), (4.2, 0.06)):
        add_tone(to, start, pitch * ratio, volume * part, 0.003, decay / ratio ** 0.7, decay * 4)


# ---- Instruments: each gives one played note, to be mixed into both sides

@functools.cache
def piano(name):
    """A soft one, with felt before its strings."""
    pitch = note(name)
    sound = silence(4.5)
    for k, part in enumerate((1, 0.42, 0.16, 0.09, 0.03), start=1):
        stretched = pitch * k * (1 + 0.0004 * k * k)
        decay = 1.5 * (262 / pitch) ** 0.4 / k ** 0.8
        add_tone(sound, 0, stretched, part, 0.007, decay, min(4.4, decay * 6))
        add_tone(sound, 0, stretched * 1.0011, part * 0.5, 0.007, decay * 1.4, min(4.4, decay * 6))
    return sound


@functools.cache
def plucked(name, seconds=1.2, dullness=0.5):
    """A string that a finger has pulled aside and let go: the bend runs round and loses its edge."""
    random.seed(name)
    period = RATE / note(name)
    length = int(period - 0.5)
    top = max(1, length // 5)
    bend = [i / top if i < top else (length - i) / (length - top) for i in range(length)]
    ring = [2 * height - 1 + random.uniform(-0.15, 0.15) for height in bend]
    tune = period - 0.5 - length  # an all-pass for the rest of the period
    tune = (1 - tune) / (1 + tune)
    loss = 0.001 ** (period / RATE / seconds)
    sound, before, lastIn, lastOut = silence(seconds), 0.0, 0.0, 0.0
    for i in range(len(sound)):
        value = ring[i % length]
        sound[i] = value * min(1, (len(sound) - i) / 2000)
        mean = loss * ((1 - dullness) * value + dullness * before)
        before = value
        lastOut = tune * mean + lastIn - tune * lastOut
        lastIn = mean
        ring[i % length] = lastOut
    return sound


@functools.cache
def bowed(name, seconds):
    """A string under a bow, which trembles once it sounds."""
    sound, phase, pitch = silence(seconds + 0.25), 0.0, note(name)
    parts = [(k, 1 / k ** 1.6) for k in range(1, 9) if pitch * k < 5000]
    for i in range(len(sound)):
        time = i / RATE
        tremble = 0.004 * min(1, time / 0.5) * math.sin(2 * math.pi * 5.2 * time)
        phase += 2 * math.pi * pitch * (1 + tremble) / RATE
        level = min(1, time / 0.12) * min(1, (seconds + 0.25 - time) / 0.25)
        sound[i] = level * sum(part * math.sin(k * phase) for k, part in parts)
    return sound


@functools.cache
def musicbox(name):
    sound = silence(2)
    add_bell(sound, 0, note(name), 1, 0.45)
    return sound


def mix(sides, sound, start, volume, pan=0.5):
    """`pan` is 0 on the left and 1 on the right."""
    first = int(start * RATE)
    for side, part in zip(sides, (math.cos(pan * math.pi / 2), math.sin(pan * math.pi / 2))):
        size, loud = len(side), volume * part
        for i, sample in enumerate(sound, first):
            side[i % size] += loud * sample


def add_reverb(sides, amount):
    """What the walls of a room give back: echoes that grow dense and dull."""
    for side, spread in zip(sides, (0, 23)):
        wet = [0.0] * len(side)
        for delay in (1557, 1617, 1491, 1422, 1277, 1356):
            line, at, dull = [0.0] * (delay + spread), 0, 0.0
            for i in range(-3 * RATE, len(side)):  # from the end, whose echo reaches into the beginning
                value = line[at]
                dull = 0.65 * value + 0.35 * dull
                line[at] = side[i] + 0.86 * dull
                at = at + 1 if at + 1 < len(line) else 0
                if i >= 0:
                    wet[i] += value
        for delay in (225, 556, 441):
            line, at = [0.0] * (delay + spread), 0
            for i, sample in enumerate(wet):
                value = line[at]
                line[at] = sample + 0.5 * value
                wet[i] = value - 0.5 * line[at]
                at = at + 1 if at + 1 < len(line) else 0
        for i, sample in enumerate(wet):
            side[i] += amount * sample
