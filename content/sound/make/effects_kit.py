"""What the effects are made with: time, layers, sampled instruments, colour, and the way into a file. Sounds here are mono arrays."""
import functools, hashlib, multiprocessing, os, sys, tempfile
import numpy as np
from scipy import ndimage, signal
import studio
from studio import RATE, db, filtered, frames, hertz, noise, place, room, save, stereo, swept, tone, trimmed

EFFECTS = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "effects")
SOUNDS = {}  # file name without its ending: (function, variant, level, how to finish it)
CACHE = os.path.join(tempfile.gettempdir(), "zonkle-notes")

# D major, from which every tuned effect takes its notes
D2, A2, D3, FS3, A3, B3, D4, E4, FS4, G4, A4, B4, CS5, D5, E5, FS5, G5, A5, B5, CS6, D6, E6, FS6, A6, B6, D7 = (
    38, 45, 50, 54, 57, 59, 62, 64, 66, 67, 69, 71, 73, 74, 76, 78, 79, 81, 83, 85, 86, 88, 90, 93, 95, 98)


# Pitch and time

def n(names):
    """"D4" is 62; several names give a list."""
    steps = dict(C=0, D=2, E=4, F=5, G=7, A=9, B=11)
    out = [steps[name[0]] + name.count("#") + 12 * (int(name[-1]) + 1) for name in names.split()]
    return out if len(out) > 1 else out[0]


def line(seconds, *points):
    """Straight lines through (time, value), one value a frame."""
    return np.interp(np.arange(frames(seconds)) / RATE, [p[0] for p in points], [p[1] for p in points])


def shaped(sound, points):
    """Its level follows the points, in dB."""
    gain = db(line(len(sound) / RATE, *points)[:len(sound)])
    return sound * (gain[:, None] if sound.ndim == 2 else gain)


def faded(sound, start=0.002, end=0.01, bow=1):
    """Seconds in which it comes and goes: evenly, or with a bow of 2 softer at the quiet end."""
    out = np.array(sound, dtype=float)
    a, z = min(frames(start), len(out)), min(frames(end), len(out))
    out[:a] *= np.linspace(0, 1, a) ** bow
    out[len(out) - z:] *= np.linspace(1, 0, z) ** bow
    return out


def dying(seconds, half=0.1, attack=0.002):
    """An envelope that halves every so many seconds."""
    t = np.arange(frames(seconds)) / RATE
    return faded(0.5 ** (t / half), attack, min(0.03, seconds / 4))


def bent(sound, semitones):
    """Played faster and slower like a record: semitones for each frame of what comes out, as (second, semitones) points, or one number."""
    if np.isscalar(semitones):
        semitones = np.full(int(len(sound) / 2 ** (semitones / 12)), float(semitones))
    elif isinstance(semitones, list):
        semitones = line(4 * len(sound) / RATE + 1, *semitones)
    at = np.cumsum(2 ** (np.asarray(semitones) / 12)) - 1
    return ndimage.map_coordinates(sound, [at[at < len(sound) - 1]], order=3, mode="constant")


def wander(seconds, rate, seed=1):
    """A curve that goes where it likes around 0, so many turns a second."""
    turns = np.random.default_rng(seed).standard_normal(int(seconds * rate) + 5)
    return ndimage.map_coordinates(turns, [1 + np.arange(frames(seconds)) / RATE * rate], order=3)


def endless(sound, seconds, blend=None):
    """A loop from a longer sound: what follows its end fades out over its start, all of it or so many seconds."""
    sound, whole = np.asarray(sound, dtype=float), frames(seconds)
    out, rest = sound[:whole].copy(), sound[whole:whole + (frames(blend) if blend else whole)]
    way = np.linspace(0, np.pi / 2, len(rest))
    way = way[:, None] if sound.ndim == 2 else way
    out[:len(rest)] = out[:len(rest)] * np.sin(way) + rest * np.cos(way)
    return out


# Layers

def layers(*parts):
    """Parts are (second, dB, sound): they lie over each other. With one two-sided part all are."""
    end, wide = max(frames(at) + len(sound) for at, _, sound in parts), any(sound.ndim == 2 for _, _, sound in parts)
    out = np.zeros((end, 2) if wide else end)
    for at, gain, sound in parts:
        sound = sound / max(1e-9, np.abs(sound).max()) * db(gain)
        out[frames(at):frames(at) + len(sound)] += stereo(sound) if wide else sound
    return out


def round_about(parts, seconds):
    """Layers (second, dB, sound) on a loop: what rings past its end goes on at its start."""
    length, wide = frames(seconds), any(sound.ndim == 2 for _, _, sound in parts)
    out = np.zeros((length, 2) if wide else length)
    for at, gain, sound in parts:
        sound = (stereo(sound) if wide else sound) / np.abs(sound).max() * db(gain)
        np.add.at(out, (np.arange(len(sound)) + frames(at)) % length, sound)
    return out


class Tape:
    """Layers at their times. All come equally loud, so that their gains alone balance them."""
    def __init__(self, *layers):
        self.sound = studio.silence(0)
        for layer in layers:
            self.add(*layer)

    def add(self, sound, at=0.0, gain=0.0, pan=0.0):
        strongest = np.sqrt(np.abs(ndimage.uniform_filter1d(np.asarray(sound) ** 2, frames(0.05), axis=0, mode="constant")).max()) + 1e-9
        self.sound = place(self.sound, stereo(sound, pan) * min(0.35 / strongest, 1.5 / (np.abs(sound).max() + 1e-9)), at, gain)
        return self


# Instruments of the sound font

@functools.lru_cache(None)
def played(notes, program, drums, tail, volume=110):
    """Kept for the next time: the synthesizer takes a second for each."""
    path = os.path.join(CACHE, hashlib.md5(repr((notes, program, drums, tail, volume)).encode()).hexdigest() + ".npy")
    if not os.path.exists(path):
        os.makedirs(CACHE, exist_ok=True)
        with tempfile.NamedTemporaryFile(dir=CACHE, delete=False) as file:
            np.save(file, studio.band([dict(notes=notes, program=program, drums=drums, volume=volume)], tail).mean(axis=1))
        os.replace(file.name, path)
    return np.load(path)


def notes(program, wanted, seconds=0.6, velocity=100, tail=0.8, drums=False):
    """Notes of one instrument, each from its first vibration on."""
    step = seconds + tail + 0.1
    heard = played(tuple((i * step, seconds, note, velocity) for i, note in enumerate(wanted)), program, drums, tail + 0.2, 100)
    out = []
    for i in range(len(wanted)):
        one = heard[frames(i * step):frames(i * step) + frames(seconds + tail)]
        loud = np.nonzero(np.abs(one) > 0.004 * np.abs(one).max())[0]
        first = max(0, (loud[0] if len(loud) else 0) - 8)
        one = np.concatenate([one[first:], np.zeros(first)])
        out.append(faded(one / max(1e-9, np.abs(one).max()), 0.0003, 0.05, 2))
    return out


def note(program, midi, seconds=0.6, velocity=100, tail=0.8, drums=False):
    return notes(program, (midi,), seconds, velocity, tail, drums)[0]


def from_blow(sound):
    """Without what some samples (the music box) have before the real blow."""
    edge = np.abs(high(sound, 4000))
    edge = np.convolve(edge, np.ones(60) / 60, "same")
    first = max(0, int(np.argmax(edge > 0.4 * edge.max())) - 60)
    return faded(np.concatenate([sound[first:], np.zeros(first)]), 0.0005, 0.02, 2)


def inst(program, notes, seconds=0.3, velocity=100, tail=0.8, skip=None, drums=False, half=None):
    """Sampled notes: a midi number or name, or a list of (start, seconds, midi, velocity). Starts at once: the silence before
    the first note is cut, and skip seconds of a slow attack. half: dies away faster than the instrument would."""
    if isinstance(notes, str):
        notes = n(notes)
    player = None
    if not isinstance(notes, list):
        player = notes if seconds > 0.25 and 52 <= program < 80 else None
        notes = [(0, seconds + (0.1 if player else 0), notes, velocity)]
    out = played(tuple(tuple(note) for note in notes), program, drums, tail)
    start = np.nonzero(np.abs(out) > 0.003 * np.abs(out).max())[0][0] + frames(skip or 0)
    out = faded(out[start:] / np.abs(out).max(), 0.003 if skip else 0.0005, 0.02)
    if player:  # who blows a long note slides into it, leans back and trembles, each in his own way
        t = np.arange(len(out)) / RATE
        out = bent(out, 0.13 * np.sin(2 * np.pi * (4.9 + player * 0.37 % 0.8) * t + player) * np.clip(t * 3 - 0.5, 0, 1) - 0.4 * np.exp(-t * 45))
        out *= line(len(out) / RATE, (0, 1), (0.08, 1), (seconds * 0.4, 0.66), (seconds * 0.9, 1))
    return out * 0.5 ** (np.arange(len(out)) / RATE / half) if half else out


def drum(note, velocity=110, kit=0, tail=1.2):
    """Drums by General MIDI's numbers; kit 40 has brushes, 48 is the orchestra's."""
    return inst(kit, [(0, 0.2, note, velocity)], tail=tail, drums=True)


def run(names, step, length=None, velocity=(80, 110)):
    """Notes one after another, louder towards the end, for inst()."""
    pitches = n(names) if isinstance(names, str) else names
    return [(i * step, length or step, pitch, np.interp(i, (0, max(1, len(pitches) - 1)), velocity))
            for i, pitch in enumerate(pitches)]


def roll(midi, seconds, step, velocity=(40, 110), seed=1):
    """The same note hammered quickly, swelling."""
    dice, count = np.random.default_rng(seed), int(seconds / step)
    return [(i * step + dice.uniform(0, step * 0.12), step, midi, np.interp(i, (0, count), velocity) + dice.uniform(-6, 6)) for i in range(count)]


# Colour and room

def low(sound, hz, order=2):
    return filtered(sound, "low", hz, order)


def high(sound, hz, order=2):
    return filtered(sound, "high", hz, order)


def eq(sound, hz, gain, width=1.0):
    """Raises or lowers what lies around a pitch; width in octaves."""
    a, w = 10 ** (gain / 40), 2 * np.pi * hz / RATE
    alpha = np.sin(w) * np.sinh(np.log(2) / 2 * width * w / np.sin(w))
    return signal.lfilter([1 + alpha * a, -2 * np.cos(w), 1 - alpha * a], [1 + alpha / a, -2 * np.cos(w), 1 - alpha / a], sound, axis=0)


def resonance(sound, hz, q=4.0, kind="band"):
    """A filter, "band" or "low", whose frequency may move with every frame."""
    hz = np.broadcast_to(np.clip(hz, 20, RATE * 0.45), len(sound))
    g, k = np.tan(np.pi * hz / RATE), 1 / q
    a1 = 1 / (1 + g * (g + k))
    low = band = 0.0
    out = np.empty(len(sound))
    for i, (x, gi, ai) in enumerate(zip(np.asarray(sound, dtype=float).tolist(), g.tolist(), a1.tolist())):
        v1 = ai * (band + gi * (x - low))
        v2 = low + gi * v1
        band, low = 2 * v1 - band, 2 * v2 - low
        out[i] = v1 * k if kind == "band" else v2
    return out


def resonant(sound, peaks):
    """Through a body that rings: (Hz, level, sharpness)."""
    out = np.zeros(len(sound))
    for hz, level, sharpness in peaks:
        b, a = signal.iirpeak(hz, sharpness, fs=RATE)
        out += signal.lfilter(b, a, sound) * level
    return out


def mellowed(sound, hz, until=0.04):
    """Bright only at its start. It also hides where a sample begins to loop."""
    weight = np.interp(np.arange(len(sound)) / RATE, [until / 3, until], [1, 0])
    return sound * weight + low(sound, hz) * (1 - weight)


def driven(sound, amount=2.0):
    """Warm overload."""
    return np.tanh(sound * amount) / np.tanh(amount)


def roomy(sound, seconds=0.35, wet=-19, bright=3800, seed=7):
    """The same small cabin around everything."""
    out = room(sound, seconds, wet, bright, seed)
    return out if sound.ndim == 2 else out.mean(axis=1)


# Out

def heard(sound):
    """How loud the ear takes it for, in dB: treble counts more, bass less, and what is over within 0.2 s seems softer."""
    sound = sound.mean(axis=1) if sound.ndim == 2 else sound
    b, a = signal.butter(1, 120, "high", fs=RATE)
    ear = signal.lfilter(b, a, eq(eq(sound, 2800, 3.5, 2.5), 150, -2, 2)) ** 2
    window = frames(0.2)
    total = np.concatenate([[0], np.cumsum(np.concatenate([ear, np.zeros(window)]))])
    return 10 * np.log10((total[window:] - total[:-window]).max() / window + 1e-12)


def natural(name, sound, level, quality=3, loop=False):
    """Writes effects/NAME.ogg as loud as the ear shall take it for; two sides only for what fills the screen."""
    mono = sound.ndim == 1
    if not loop:
        sound = trimmed(high(sound, 45), -50, 0.03)
        start = np.nonzero(np.abs(sound).max(axis=1) > 0.01 * np.abs(sound).max())[0][0]
        sound = sound[max(0, start - 22):]
        sound[:18] *= np.linspace(0, 1, 18)[:, None] ** 2
    sound = stereo(sound)
    save(os.path.join(EFFECTS, name + ".ogg"), sound, studio.loudness(sound) + level - heard(sound), mono=mono, quality=quality, loop=loop)


def carried(sound):
    """Its loudest 0.4 s in dB, halfway between what good speakers give and small ones, which have no bass."""
    out, mono = 0, stereo(sound).mean(axis=1)
    for heard in (filtered(mono, "high", 60), eq(filtered(mono, "high", 420, 1), 2500, 2, 2.49)):
        power = np.cumsum(np.append(0, heard ** 2))
        window = min(len(mono), frames(0.4))
        out += 5 * np.log10((power[window:] - power[:-window]).max() / window + 1e-12)
    return out


def limited(sound, ceiling_db):
    """Keeps the peaks down without bending them."""
    width = frames(0.004)
    need = np.minimum(1, db(ceiling_db) / (np.abs(sound).max(axis=1) + 1e-9))
    gain = ndimage.uniform_filter1d(ndimage.minimum_filter1d(need, width * 2 + 1, mode="nearest"), width, mode="nearest")
    return sound * gain[:, None]


def polished(name, sound, level, **how):
    """For big moments. how: stereo, loop (its seconds), room (seconds of hall, and its dB), floor (dB at which the tail is cut),
    ends (its longest time), soft (dB taken where ears are tender)."""
    out = stereo(sound.sound if isinstance(sound, Tape) else sound)
    if how.get("room"):
        out = room(out, *how["room"], bright=4500)
    if how.get("loop"):  # goes round three times, so that the middle one knows what comes before and after it
        out = np.tile(studio.looped(out, how["loop"]), (3, 1))
    out = eq(filtered(out, "high", 65), 3300, -how.get("soft", 2.5), 1.64)
    if how.get("loop"):
        out = out[len(out) // 3:len(out) // 3 * 2]
    else:
        floor, length = how.get("floor", -44), 0.08
        power = np.sqrt(np.abs(ndimage.uniform_filter1d((out ** 2).mean(axis=1), frames(0.02))))
        loud = np.nonzero(power > db(floor) * power.max())[0][-1] + 1
        if loud > frames(how.get("ends", 9) - length):
            loud, length = frames(how["ends"] - 0.35), 0.35
        out = out[:min(loud + frames(length), len(out))]
        out[-frames(length):] *= np.linspace(1, 0, frames(length))[:, None] ** 1.5
        out[:22] *= np.linspace(0, 1, 22)[:, None]
    mono = not how.get("stereo")
    if mono:
        out = stereo(out.mean(axis=1))
    for _ in range(4):
        out = limited(out * db(level - carried(out)), -1.8)
    save(os.path.join(EFFECTS, name + ".ogg"), out, studio.loudness(out), mono, 4, "loop" in how)


def effect(name, level, variants=0, finish=natural, **how):
    """The function below makes NAME.ogg or, given the variant's number from 0 on, NAME-1.ogg, NAME-2.ogg ..."""
    def known(make):
        for i in range(variants or 1):
            SOUNDS[f"{name}-{i + 1}" if variants else name] = (make, i, level, finish, how)
        return make
    return known


def big_effect(name, level, variants=0, **how):
    return effect(name, level, variants, polished, **how)


def write(name):
    make, i, level, finish, how = SOUNDS[name]
    finish(name, make(i) if make.__code__.co_argcount else make(), level, **how)


def write_all(beginnings=()):
    """All sounds of the running script, or those whose names begin so."""
    wanted = [name for name in SOUNDS if not beginnings or name.startswith(tuple(beginnings))]
    with multiprocessing.Pool(4) as pool:
        pool.map(write, wanted, chunksize=1)
