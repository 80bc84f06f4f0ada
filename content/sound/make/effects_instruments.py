"""What sounds in the effects: struck things, water, air, springs, explosions, toy voices. Sounds here are mono arrays."""
from effects_kit import *


# Struck things

def modes(partials, seconds, attack=0.0006):
    """Rings at once at several pitches: (Hz, level, seconds until it is 60 dB softer)."""
    t = np.arange(frames(seconds)) / RATE
    out = sum(level * np.sin(2 * np.pi * hz * t) * np.exp(-6.9 * t / length) for hz, level, length in partials if hz < RATE * 0.45)
    out[:frames(attack)] *= np.linspace(0, 1, frames(attack))
    return out


def click(seconds=0.004, low=900, high=5000, seed=1):
    """The moment of contact."""
    out = filtered(noise(seconds + 0.01, seed), "band", (low, high))
    return out * np.exp(-np.arange(len(out)) / RATE * 5 / seconds)


def bar(hz, seconds=0.5, hard=1.0):
    """A tuned wooden bar over its pipe, which answers a moment later than the wood."""
    wood = modes([(hz * 3.99, 0.42 * hard, seconds * 0.4), (hz * 9.4, 0.2 * hard, seconds * 0.14), (hz * 6.3, 0.07 * hard, seconds * 0.1)], seconds, 0.0003)
    return wood + modes([(hz, 1, seconds), (hz * 1.002, 0.25, seconds * 0.9), (hz * 2, 0.07, seconds * 0.5)], seconds, 0.002)


def knock(hz, seconds=0.16, hard=0.3, seed=1):
    """Hollow wood: the uneven modes of a box, each a little off by chance, so that no two boxes are alike."""
    chance = np.random.default_rng(seed)
    ratios = [(1, 1, 1), (1.58, 0.55, 0.7), (2.24, 0.4, 0.55), (2.92, 0.22, 0.4), (3.76, 0.16, 0.3), (5.1, 0.08, 0.2)]
    out = modes([(hz * r * chance.uniform(0.97, 1.03), level * chance.uniform(0.7, 1.2), seconds * length) for r, level, length in ratios], seconds)
    hit = click(0.003, 700, 3500, seed)
    out[:len(hit)] += hit[:len(out)] * hard * 6
    return out


def brass(hz, seconds=0.8, seed=1, bright=1.0):
    """A small ship's bell: a pair of close tones beats in every partial, and its third is major, like the music."""
    chance = np.random.default_rng(seed)
    parts = []
    for ratio, level, length in [(0.5, 0.22, 1), (1, 1, 0.9), (1.26, 0.14, 0.5), (1.5, 0.2, 0.45), (2, 0.5 * bright, 0.55), (2.51, 0.2 * bright, 0.3), (4.1, 0.12 * bright, 0.16)]:
        beat = chance.uniform(0.6, 1.8)
        parts += [(hz * ratio, level * 0.6, seconds * length), (hz * ratio + beat, level * 0.4, seconds * length)]
    out = modes(parts, seconds, 0.001)
    hit = click(0.003, 1500, 5000, seed)
    out[:len(hit)] += hit * 0.6 * bright
    return out


def shell(seconds, count, seed, size=1.0):
    """Thin chalk that splits in many small steps."""
    chance = np.random.default_rng(seed)
    return layers(*[(chance.random() ** 1.6 * seconds, -10 * chance.random(), modes([(hz, 1, 0.022), (hz * 1.9, 0.4, 0.014)], 0.025, 0.0002) + 0.5 * np.resize(click(0.002, 1200, 4200, seed + k), frames(0.025)) * np.linspace(1, 0, frames(0.025)) ** 6)
                    for k, hz in enumerate(chance.uniform(950, 2300, count) / size)])


def thump(start, end, seconds, drop=0.04):
    """A soft blow in the belly; drop: seconds in which the pitch falls."""
    t = np.arange(frames(seconds)) / RATE
    out = np.sin(2 * np.pi * np.cumsum(end + (start - end) * np.exp(-t / drop)) / RATE) * np.exp(-t * 5.5 / seconds)
    out[:frames(0.0015)] *= np.linspace(0, 1, frames(0.0015))
    return np.tanh(out * 1.6)


def clank(midi, seconds=0.35, seed=1, modes=9, half=0.05, spread=5.5):
    """A hit on tin; the same seed is the same pot."""
    dice, t, out = np.random.default_rng(seed), np.arange(frames(seconds)) / RATE, np.zeros(frames(seconds))
    for mode in range(modes):
        ratio = 1 if not mode else 1 + spread * (mode / modes) ** 1.2 * dice.uniform(0.9, 1.1)
        hz, beat = hertz(midi) * ratio, dice.uniform(0.5, 4)
        if hz < 9000:
            out += (np.sin(2 * np.pi * hz * t) + 0.5 * np.sin(2 * np.pi * (hz + beat) * t)) * 0.5 ** (t / (half / ratio ** 0.5)) * ratio ** -0.7
    hit = filtered(noise(0.02, seed), "band", (600, 6000)) * np.linspace(1, 0, frames(0.02)) ** 3
    out[:len(hit)] += hit * 2
    return faded(out, 0.0005, 0.03)


def bell(midi, seconds=1.6, brass=0.5, seed=1):
    """A ship's bell: struck bronze that beats a little, cast without the minor third that would spoil a major key."""
    dice, t, out = np.random.default_rng(seed), np.arange(frames(seconds)) / RATE, np.zeros(frames(seconds))
    for ratio, level, half in ((0.5, 0.35, 0.42), (1, 1, 0.3), (1.5, 0.4 * brass, 0.2), (2, 0.7, 0.18), (2.67, 0.24 * brass, 0.11),
                               (3.01, 0.3, 0.08), (4.1, 0.2, 0.05), (5.4, 0.12, 0.03)):
        hz = hertz(midi) * ratio
        for beat, share in ((0, 0.75), (dice.uniform(0.6, 1.8), 0.25)):
            if hz < 12000:
                out += share * level / (1 + (hz / 2600) ** 2) * np.sin(2 * np.pi * (hz + beat) * t + dice.uniform(0, 1)) * 0.5 ** (t / (half * seconds))
    tick = filtered(noise(0.012, seed), "band", (1500, 7000)) * np.linspace(1, 0, frames(0.012)) ** 2
    out[:len(tick)] += tick * 0.8
    return faded(out, 0.0005, 0.05)


def tok(midi):
    """The ball arrives on wood."""
    return Tape((inst(12, midi, 0.2, 115, half=0.09),), (inst(13, midi, 0.1, 90, half=0.06), 0, -7), (drum(76, 90), 0, -14)).sound.mean(axis=1)


def ding(midi, seconds=1.0):
    """Something is won."""
    return Tape((bell(midi, seconds),), (inst(9, midi + (12 if midi < 79 else 0), 0.5, 90), 0, -10), (inst(8, midi, 0.5, 100), 0, -4)).sound.mean(axis=1)


# Water

def bubble(hz, seconds=0.09, rise=0.5, attack=0.002):
    """rise: octaves its pitch climbs until it has gone."""
    t = np.arange(frames(seconds)) / RATE
    out = np.sin(2 * np.pi * np.cumsum(hz * 2 ** (rise * t / seconds)) / RATE) * np.exp(-t * 5.5 / seconds)
    a = frames(attack)
    out[:a] *= np.linspace(0, 1, a) ** 2
    return faded(out, 0, 0.005, 2)


def drops(seconds, count, low, high, seed=1, thin=1.0):
    """Many small bubbles; thin above 1: more of them at the start."""
    chance, out = np.random.default_rng(seed), np.zeros(frames(seconds + 0.15))
    for _ in range(count):
        hz = low * (high / low) ** chance.random()
        one = bubble(hz, min(0.14, 28 / hz), chance.uniform(0.1, 0.9)) * chance.uniform(0.2, 1) * (low / hz) ** 0.35
        at = frames(chance.random() ** thin * seconds)
        out[at:at + len(one)] += one[:len(out) - at]
    return out


def splash(seconds=0.5, start=2600, end=700, seed=1):
    """Spray without the drops."""
    spray = swept(noise(seconds, seed), start, end, 1.2)
    grains = np.interp(np.arange(len(spray)), np.arange(0, len(spray), 220), np.random.default_rng(seed).uniform(0.35, 1, len(range(0, len(spray), 220))))
    return spray * grains * np.exp(-np.arange(len(spray)) / RATE * 6 / seconds)


def blop(hz, seconds=0.09, rise=0.9):
    """A bubble of something thick, which climbs late and lingers."""
    t = np.linspace(0, 1, frames(seconds))
    pitch = hz * 2 ** (rise * t ** 1.5)
    return tone(pitch, seconds) * np.exp(-t * 4.5) * faded(np.ones(len(t)), 0.0025, seconds / 3)


def blops(seconds, each_second, low=300, high=1200, seed=1, size=0.07, rise=0.8, shape=None):
    """Many; shape: their loudness over time, as points."""
    dice, out = np.random.default_rng(seed), np.zeros(frames(seconds + size * 2))
    for at in np.sort(dice.uniform(0, seconds, int(seconds * each_second))):
        hz = low * (high / low) ** dice.random()
        one = blop(hz, size * (low / hz) ** 0.3 * dice.uniform(0.7, 1.3), rise * dice.uniform(0.5, 1.3)) * dice.uniform(0.3, 1) ** 1.5
        one *= np.interp(at, [p[0] for p in shape], [p[1] for p in shape]) if shape else 1
        out[frames(at):frames(at) + len(one)] += one[:len(out) - frames(at)]
    return out


# Air, cloth, rope, spring

def air(seconds, points, seed=1, width=0.7, peak=0.4):
    """Something passes: the band of a noise follows the (second, Hz) points, loudest at the given share of the time."""
    step, run = frames(0.012), frames(0.02)
    source = noise(seconds + 0.06, seed, "pink")
    hz, window = np.exp(line(seconds, *[(t, np.log(h)) for t, h in points])), np.hanning(2 * step + 1)[:-1]
    out, total = np.zeros(len(source) + 2 * step), frames(seconds)
    for start in range(0, total + step, step):
        middle = hz[min(len(hz) - 1, start)]
        piece = filtered(source[max(0, start - run):start + 2 * step], "band", (middle * (1 - width / 2), min(middle * (1 + width / 2), 15000)), 1)[min(run, start):]
        out[start:start + len(piece)] += piece * window[:len(piece)]
    t = np.arange(total) / total
    return out[step:step + total] * np.where(t < peak, np.sin(np.pi / 2 * t / peak) ** 2, np.cos(np.pi / 2 * (t - peak) / (1 - peak)) ** 2)


def creak(seconds, points, body=((420, 1, 9), (760, 0.8, 11), (1250, 0.5, 12), (2100, 0.25, 12)), seed=1, rough=0.12):
    """Wood or rope that sticks and slips; points: (second, slips a second)."""
    chance, rate, out, at = np.random.default_rng(seed), line(seconds, *points), np.zeros(frames(seconds)), 0.0
    while at < len(out) - 1:
        out[int(at)] += chance.uniform(0.5, 1)
        at += RATE / rate[int(at)] * chance.uniform(1 - rough, 1 + rough)
    return resonant(out, body)


def whoosh(seconds, *points, q=2.0, seed=1, peak=0.5, air=0.15):
    """Wind whose pitch follows points (time, Hz) and which is loudest at a share of its length."""
    t = np.linspace(0, 1, frames(seconds))
    hz = 2 ** line(seconds, *[(at, np.log2(value)) for at, value in points])
    body = resonance(noise(seconds, seed), hz, q) + 0.6 * resonance(noise(seconds, seed + 50), hz * 0.52, q)
    swell = np.where(t < peak, (t / max(peak, 0.001)) ** 1.6, ((1 - t) / max(1 - peak, 0.001)) ** 1.6)
    return (body * 2.5 + filtered(noise(seconds, seed + 99), "high", 5000) * air) * swell


def whistle(seconds, *points, breath=0.12, vibrato=0.25, rate=6.0):
    """A slide whistle; points are (time, midi)."""
    t = np.arange(frames(seconds)) / RATE
    midi = ndimage.uniform_filter1d(line(seconds, *points), frames(0.02), mode="nearest")
    hz = hertz(midi + vibrato * np.sin(2 * np.pi * rate * t) * np.clip(t * 4, 0, 1))
    pipe = tone(hz, seconds, harmonics=((1, 1), (2, 0.07), (3, 0.09), (4, 0.015)))
    air = resonance(noise(seconds, 3), hz, 5) * 2.2 + resonance(noise(seconds, 4), hz * 2.02, 3) * 0.5
    swell = 1 + 0.12 * np.sin(2 * np.pi * rate * t + 1)
    return faded(pipe * swell + air * breath * 6 * (1 + 3 * np.exp(-t * 60)), 0.006, 0.035)


def boing(midi=45, seconds=0.9, turns=7.0, depth=1.3, half=0.16):
    """A twanged spring: a low string whose mouth opens and closes, ever less."""
    t = np.arange(frames(seconds)) / RATE
    calm = np.exp(-t * 2.2 / seconds)
    wobble = np.sin(2 * np.pi * (turns * t - turns * 0.12 * t ** 2 / seconds))
    string = tone(hertz(midi + 0.9 * wobble * calm), seconds, "saw")
    mouth = 620 * 2 ** (depth * wobble * calm)
    out = 2.2 * resonance(string, mouth, 6) + resonance(string, mouth * 2.1, 7) + 0.12 * filtered(string, "low", 350)
    return out * dying(seconds, half)


def pop(hz=420, seconds=0.07):
    """A cork."""
    t = np.linspace(0, 1, frames(seconds))
    out = tone(hz * (0.75 + 0.9 * t ** 0.5), seconds) * np.exp(-t * 6)
    out += 0.5 * filtered(noise(seconds, 5), "band", (hz, hz * 6)) * np.exp(-t * 40) * 4
    return faded(out, 0.0006, 0.01)


# Fire and thunder

def boom(seconds=0.8, start=150, end=48, half=0.13, dirt=0.6, seed=1):
    """A cartoon's explosion: a falling drum and a cloud of dust."""
    t = np.arange(frames(seconds)) / RATE
    hz = end + (start - end) * np.exp(-t * 16)
    body = 0.55 * tone(hz, seconds) * dying(seconds, half, 0.001)  # its overtones are what small speakers play
    body += 0.5 * driven(tone(hz * 2.01, seconds) * dying(seconds, half * 0.6, 0.001), 3)
    body += 0.3 * tone(hz * 3.3, seconds) * dying(seconds, half * 0.35, 0.001)
    dust = filtered(resonance(noise(seconds, seed, "pink"), 420 + 3400 * np.exp(-t * 11), 0.7, "low"), "high", 160) * dying(seconds, half * 0.8, 0.001)
    crack = filtered(noise(seconds, seed + 1), "band", (600, 3800)) * np.exp(-t * 70) * 2
    return body + dirt * (dust * 3 + crack)


def crackle(seconds, each_second, low=700, high=5000, seed=1, length=0.004, shape=None):
    """Sparks, embers, crumbs."""
    dice, out = np.random.default_rng(seed), np.zeros(frames(seconds + 0.05))
    for at in dice.uniform(0, seconds, int(seconds * each_second)):
        hz, t = low * (high / low) ** dice.random(), np.arange(frames(length * 5)) / RATE
        grain = np.sin(2 * np.pi * hz * t) * (0.4 + dice.standard_normal(len(t))) * np.exp(-t / length * dice.uniform(0.8, 2)) * dice.random() ** 3
        grain[:20] *= np.linspace(0, 1, 20)
        grain *= np.interp(at, [p[0] for p in shape], [p[1] for p in shape]) if shape else 1
        out[frames(at):frames(at) + len(grain)] += grain[:len(out) - frames(at)]
    return filtered(out, "band", (low * 0.7, min(high * 1.15, 9000)))


def fire(seconds, seed=1, low=180):
    """Flames that flap."""
    flap = wander(seconds, 12, seed)
    body = resonance(noise(seconds, seed + 1, "pink"), low * 3 * 2 ** np.clip(0.8 * flap, -1.5, 2), 0.9, "low") * np.clip(0.8 + 0.5 * flap, 0.12, 2.2)
    return filtered(body, "high", 110) * 1.4 + 0.5 * crackle(seconds, 45, 900, 4200, seed + 2)[:len(body)]


def thunder(seconds, *points, seed=1):
    """The sky moves its furniture; points are (time, Hz)."""
    push = wander(seconds, 9, seed)
    hz = 2 ** line(seconds, *[(at, np.log2(value)) for at, value in points]) * 2 ** np.clip(0.6 * push, -1, 1.2)
    return resonance(noise(seconds, seed, "pink"), hz, 0.8, "low") * np.clip(0.75 + 0.55 * push, 0.1, 2.2)


# The toy voices

VOWELS = {"a": ((750, 1, 7), (1200, 0.6, 9), (2500, 0.2, 10)), "o": ((430, 1, 7), (800, 0.5, 9), (2400, 0.08, 10)),
          "u": ((310, 1, 6), (650, 0.25, 8), (2200, 0.04, 10)), "e": ((480, 1, 7), (1800, 0.45, 11), (2500, 0.25, 12)),
          "i": ((290, 1, 6), (2150, 0.35, 12), (2900, 0.2, 12)), "m": ((240, 1, 4), (900, 0.06, 8), (2200, 0.02, 8))}


def spoken(sound, vowels, dry=0.25):
    """An instrument that opens and shuts its mouth; vowels: (second, one of a o u e i m)."""
    out, t = sound * dry, np.arange(len(sound)) / RATE
    times = [at for at, _ in vowels]
    for number, (_, vowel) in enumerate(vowels):
        weight = np.interp(t, times, [1.0 if i == number else 0.0 for i in range(len(times))])
        out = out + resonant(sound, VOWELS[vowel]) * weight * 2.2
    return out


def squeak(points, vowels, seconds, breath=-26, seed=1, buzz=5200):
    """A small throat: (second, Hz) and the mouth's vowels."""
    hz = np.exp(line(seconds, *[(t, np.log(h)) for t, h in points])) * (1 + 0.012 * np.sin(2 * np.pi * 23 * np.arange(frames(seconds)) / RATE))
    voice = low(tone(hz, seconds, "saw"), buzz)
    return faded(layers((0, 0, spoken(voice, vowels, 0.3)), (0, breath, filtered(noise(seconds, seed), "band", (1200, 5000)))), 0.004, 0.03, 2)


def peep(hz, seconds=0.09, bend=0.35, seed=1):
    """A chick: up and down again in a tenth of a second."""
    t = np.linspace(0, 1, frames(seconds))
    return faded(tone(hz * 2 ** (bend * np.sin(np.pi * t ** 0.7)), seconds, harmonics=[(1, 1), (2, 0.2), (3, 0.06)]) * np.sin(np.pi * t ** 0.6), 0.002, 0.01, 2)


MOUTHS = dict(a=(760, 1150, 2500), o=(460, 850, 2450), u=(330, 720, 2300), i=(290, 2100, 2900), e=(430, 1850, 2500), m=(250, 900, 2100))


def speak(sound, *vowels, q=7.0):
    """Lets an instrument form vowels: pairs of time and vowel."""
    seconds = len(sound) / RATE
    out = 0.25 * filtered(sound, "low", 700)
    for number, level in ((0, 1.0), (1, 0.7), (2, 0.22)):
        hz = 2 ** line(seconds, *[(at, np.log2(MOUTHS[vowel][number])) for at, vowel in vowels])
        out[:len(hz)] += level * resonance(sound[:len(hz)], hz, q)
    return out
