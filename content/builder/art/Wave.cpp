/*
 * Builds sounds sample by sample in one mono track and encodes that track as Ogg Vorbis. The
 * instruments hand a function of time to lay, which adds its values onto samples_, so that sounds
 * laid over each other mix. These functions carry a phase, an oscillator or a filter from one
 * sample to the next, and so depend on lay asking them once for each sample, in order. Whatever
 * needs noise draws on the one generator in seed_, so the order of the calls shapes the result.
 * echo, level and end work on what has been laid before them; vorbis only reads it.
 */
#include "Wave.h"
#include <vorbis/vorbisenc.h>
#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace art {

namespace {
constexpr double TURN = 2 * M_PI;
double hertz(double note) { return 440 * std::pow(2, (note - 69) / 12); }
}

// The generator behind chance cannot leave a state of 0; the + 1 lets even seed 0 start at 1. The
// length is cut to whole samples.
Wave::Wave(double seconds, bool loop, std::uint32_t seed)
    : samples_(std::size_t(seconds * RATE)), loop_(loop), seed_(seed * 747796405u + 1) {}

// Xorshift on 32 bits: from a state other than 0 it never comes to 0, so the result lies above 0
// and, divided by 2^32, below 1. Each call moves the state on, so one more noise changes all that
// are laid after it.
double Wave::chance() {
    seed_ ^= seed_ << 13, seed_ ^= seed_ >> 17, seed_ ^= seed_ << 5;
    return seed_ / 4294967296.0;
}

template<class Source> void Wave::lay(double at, double length, Source source) {
    // A start before 0 is moved to 0: the sound comes later as a whole and loses nothing at its
    // front.
    const auto start = std::size_t(std::max(0.0, at) * RATE), count = std::size_t(length * RATE);
    for (std::size_t i = 0; i < count; ++i) {
        std::size_t place = start + i;
        if (place >= samples_.size()) {
            if (!loop_) return;
            // In a loop of 10 s, what is due at 10.5 s lands at 0.5 s. A sound longer than the
            // loop goes round more than once and adds to itself.
            place %= samples_.size();
        }
        samples_[place] += float(source(double(i) / RATE));
    }
}

void Wave::tone(double at, double length, double from, double to, double volume, Tone tone, double vibrato) {
    double phase = 0;
    lay(at, length, [&](double t) {
        // The pitch glides by equal ratios, as the ear hears it: halfway from 200 to 800 Hz it is
        // at 400, not 500. Both ends must therefore be above 0.
        const double share = t / length, pitch = from * std::pow(to / from, share) * (1 + vibrato * std::sin(t * TURN * 6));
        // The phase is summed up rather than taken as pitch times t, which would give wrong
        // pitches while the pitch moves.
        phase += pitch / RATE;
        // Rises within 8 ms and falls over the last 50 ms, or over the second half if the tone is
        // shorter than 100 ms. Without these edges both ends would click.
        const double edge = std::min({1.0, t / 0.008, (length - t) / std::min(0.05, length / 2)}), a = phase * TURN;
        const double wave = tone == Tone::Sine   ? std::sin(a)
                            : tone == Tone::Soft ? std::sin(a) + 0.25 * std::sin(2 * a) + 0.1 * std::sin(3 * a)
                                                 : 0.7 * std::sin(a) + 0.5 * std::sin(2 * a) + 0.4 * std::sin(3 * a) +
                                                       0.25 * std::sin(4 * a) + 0.15 * std::sin(5 * a);
        return wave * volume * edge;
    });
}

// A partial that rings out: each sample follows from the two before it, so that minutes of music are made in no time.
void Wave::ring(double at, double hertz, double volume, double fall, double phase) {
    // Close to half the sample rate a partial can no longer be told from a lower one; above 14400
    // Hz it is left out.
    if (hertz > RATE * 0.45) return;
    // A sine that dies away obeys next = 2k cos(w) * now - k² * before, where w is the turn and k
    // the loss per sample. No sine is computed inside the loop.
    const double turn = TURN * hertz / RATE, keep = std::exp(-1 / (fall * RATE)), more = 2 * keep * std::cos(turn), less = keep * keep;
    // After four times its fall a partial is down to e^-4, about 2 percent; the fade in the last
    // 50 ms takes it to nothing.
    const double length = fall * 4;
    // The recurrence needs two values to start from: the one at time 0 and the one a sample
    // earlier, which was louder by 1 / keep.
    double now = volume * std::sin(phase), before = volume * std::sin(phase - turn) / keep;
    lay(at, length, [&](double t) {
        const double sample = now;
        now = more * now - less * before;
        before = sample;
        return t < 0.003 ? sample * t / 0.003 : t > length - 0.05 ? sample * (length - t) / 0.05 : sample;
    });
}

// Partials at whole multiples of the pitch, the higher ones quieter and sooner gone: with length
// 0.6 they fall in 0.6, 0.3, 0.18 and 0.12 s.
void Wave::pluck(double at, double note, double volume, double length) {
    const double f = hertz(note);
    ring(at, f, volume, length), ring(at, 2 * f, volume * 0.45, length * 0.5, 0.3);
    ring(at, 3 * f, volume * 0.25, length * 0.3), ring(at, 4 * f, volume * 0.14, length * 0.2);
}

void Wave::mallet(double at, double note, double volume, double length) {
    const double f = hertz(note);
    // The upper partials are no whole multiples, which sounds like a struck bar. The last falls in
    // 20 ms however long the note is, and so is heard as the knock alone.
    ring(at, f, volume, length), ring(at, 3.98 * f, volume * 0.3, length * 0.18), ring(at, 9.2 * f, volume * 0.08, 0.02);
}

void Wave::bell(double at, double note, double volume, double length) {
    const double f = hertz(note);
    ring(at, f, volume, length), ring(at, 2.76 * f, volume * 0.5, length * 0.6), ring(at, 5.4 * f, volume * 0.25, length * 0.3);
}

// A breath makes it speak, and after a while the player's hand lets it sway.
void Wave::blow(double at, double length, double note, double volume, double start, const double (&overtones)[5]) {
    // The note sounds 0.12 s beyond its length, so that it overlaps the next one. Its release
    // takes 0.14 s and so begins 0.02 s before the written end.
    const double f = hertz(note), whole = length + 0.12;
    double phase = 0;
    lay(at, whole, [&](double t) {
        // No sway for the first 0.15 s, then more and more of it, in full from 0.55 s on.
        const double sway = std::clamp((t - 0.15) / 0.4, 0.0, 1.0) * std::sin(t * TURN * 5);
        phase += f * (1 + 0.004 * sway) / RATE;
        // Each overtone comes from the two below it: sin((k+1)x) = 2 cos(x) sin(kx) - sin((k-1)x).
        // That needs one sine and one cosine per sample. The first share belongs to twice the
        // pitch, the fifth to six times.
        const double turn = (phase - std::floor(phase)) * TURN, twice = 2 * std::cos(turn);
        double before = 0, now = std::sin(turn), sum = now;
        for (const double share : overtones) {
            const double next = twice * now - before;
            before = now, now = next;
            sum += share * now;
        }
        const double shape = std::min({1.0, t / start, (whole - t) / 0.14});
        return volume * shape * (1 + 0.06 * sway) * (sum + 0.012 * (chance() - 0.5));
    });
}

void Wave::flute(double at, double length, double note, double volume) {
    blow(at, length, note, volume, 0.05, {0.22, 0.07, 0.02, 0, 0});
}

void Wave::clarinet(double at, double length, double note, double volume) {
    // The strong shares, 0.42 and 0.2, stand at three and five times the pitch: odd multiples give
    // the hollow sound of a closed pipe.
    blow(at, length, note, volume, 0.035, {0.04, 0.42, 0.05, 0.2, 0.03});
}

// All overtones of a throat, each as loud as the mouth lets it through at this moment.
void Wave::call(double at, const std::vector<Moment>& course, const Mouth& mouth, double volume) {
    // Loudness and pitch are worked out anew every 64 samples, that is every 2 ms. In between,
    // each overtone moves in a straight line, so that no step is heard.
    constexpr int BLOCK = 64;
    // The course needs at least two moments, with rising times counted from the start of the call,
    // because each sample lies between two of them. The last one ends the call.
    const double length = course.back().time;
    std::vector<double> now, step;                    // how loud each overtone is, and how that changes with each sample
    double phase = 0, wander = 0, hiss = 0, air = 0;
    std::size_t next = 1;
    int left = 0;
    Moment moment{};
    lay(at, length, [&](double t) {
        if (left-- == 0) {
            left = BLOCK - 1;
            while (next + 1 < course.size() && course[next].time < t) ++next;
            const Moment &a = course[next - 1], &b = course[next];
            const double share = std::clamp((t - a.time) / (b.time - a.time), 0.0, 1.0), soft = share * share * (3 - 2 * share);
            const auto between = [&](double from, double to) { return from + (to - from) * soft; };
            // A random walk that is drawn back to 0, so the pitch strays without drifting off.
            wander = 0.9 * wander + 0.45 * (chance() * 2 - 1);
            const double shake = std::sin(t * TURN * mouth.trembleHertz);
            moment = {t, between(a.hertz, b.hertz) * (1 + mouth.rough * wander + 0.07 * mouth.tremble * shake),
                between(a.volume, b.volume) * (1 - mouth.tremble * (0.5 - 0.5 * shake)), between(a.open, b.open)};
            // Overtones up to 9000 Hz, 60 at most: a throat at 300 Hz gets 30 of them. The pitch
            // must be above 0.
            const std::size_t count = std::size_t(std::min(60.0, 9000 / moment.hertz));
            // The list grows but never shrinks. An overtone that a rising pitch drives out is led
            // down to 0 within a block instead of breaking off.
            now.resize(std::max(now.size(), count)), step.assign(now.size(), 0);
            for (std::size_t k = 0; k < now.size(); ++k) {
                const double f = moment.hertz * double(k + 1);
                double passes = 0;
                for (int i = 0; i < 3; ++i) {
                    // Each of the three resonances slides from its closed to its open place with
                    // the mouth. One at 1000 Hz is 150 Hz wide, measured to where it lets half
                    // through.
                    const double middle = mouth.closed[i] + (mouth.open[i] - mouth.closed[i]) * moment.open, wide = 60 + middle * 0.09;
                    passes += std::pow(0.55, i) / (1 + (f - middle) * (f - middle) / (wide * wide));
                }
                const double wanted = k < count ? moment.volume * (passes + 0.01) / std::pow(k + 1, 0.65) : 0;
                step[k] = (wanted - now[k]) / BLOCK;
            }
        }
        phase += moment.hertz / RATE;
        phase -= std::floor(phase);
        const double twice = 2 * std::cos(phase * TURN);
        double before = 0, sine = std::sin(phase * TURN), sum = 0;
        for (std::size_t k = 0; k < now.size(); ++k) {
            sum += (now[k] += step[k]) * sine;
            const double following = twice * sine - before;
            before = sine, sine = following;
        }
        // Air, pressed through with each beat of the throat.
        hiss = 0.6 * hiss + 0.4 * (chance() * 2 - 1), air = 0.97 * air + 0.03 * hiss;
        const double edge = std::min({1.0, t / 0.01, (length - t) / 0.03});
        return volume * edge * (sum + mouth.breath * moment.volume * (hiss - air) * (0.6 + 0.4 * std::cos(phase * TURN)));
    });
}

void Wave::noise(double at, double length, double volume, double low, double high, double attack) {
    const double keepHigh = std::exp(-TURN * high / RATE), keepLow = std::exp(-TURN * low / RATE);
    double upper = 0, upper2 = 0, lower = 0;
    lay(at, length, [&](double t) {
        upper = (chance() * 2 - 1) * (1 - keepHigh) + upper * keepHigh;
        // Two low-passes in a row cut above the high frequency; what a third keeps below the low
        // one is then taken away, which leaves the band between.
        upper2 = upper * (1 - keepHigh) + upper2 * keepHigh;
        lower = upper2 * (1 - keepLow) + lower * keepLow;
        const double shape = std::min(1.0, t / attack) * std::pow(std::max(0.0, 1 - t / length), 1.6);
        return (upper2 - lower) * volume * 3 * shape;
    });
}

void Wave::thump(double at, double volume, double pitch, double length) {
    double phase = 0;
    lay(at, length, [&](double t) {
        // The pitch drops into place: at 90 Hz it starts at 216 and after 20 ms is at about 136.
        // This fall makes it sound like a blow.
        phase += pitch * (1 + 1.4 * std::exp(-t / 0.02)) / RATE;
        return volume * std::sin(phase * TURN) * std::min(1.0, t / 0.002) * std::pow(1 - t / length, 2);
    });
}

void Wave::echo(double delay, double share) {
    const auto shift = std::size_t(delay * RATE);
    if (shift >= samples_.size()) return;
    // Going forward in place, it reads samples that already hold their own echo, so one call gives
    // a whole row: with a share of 0.3 they come back at 0.3, 0.09, 0.027.
    for (std::size_t i = shift; i < samples_.size(); ++i) samples_[i] += samples_[i - shift] * float(share);
}

double Wave::loudness() const {
    // What is left above 400 Hz.
    const double w = std::tan(M_PI * 400 / RATE), scale = 1 / (1 + std::sqrt(2.0) * w + w * w);
    const double one = 2 * (w * w - 1) * scale, two = (1 - std::sqrt(2.0) * w + w * w) * scale;
    const std::size_t window = RATE / 5;
    std::vector<float> power(samples_.size());
    double x1 = 0, x2 = 0, y1 = 0, y2 = 0, sum = 0, most = 0;
    for (std::size_t i = 0; i < samples_.size(); ++i) {
        const double x = samples_[i], y = (x - 2 * x1 + x2) * scale - one * y1 - two * y2;
        x2 = x1, x1 = x, y2 = y1, y1 = y;
        power[i] = float(y * y);
        // A running sum over the last 6400 samples: the newest comes in, the one that leaves the
        // window goes out.
        sum += power[i] - (i >= window ? power[i - window] : 0);
        most = std::max(most, sum);
    }
    // Divided by the whole window even if the sound is shorter: 0.1 s of the same power counts as
    // 3 dB less. The floor of -120 dB keeps silence from giving the logarithm of 0.
    return 10 * std::log10(std::max(most / double(window), 1e-12));
}

void Wave::level(double decibels) {
    for (int round = 0; round < 3; ++round) {         // what the limit takes away is given back
        // Decibels of amplitude: 6 too few make a gain of about 2. As limit comes last in each
        // round, a sound with high peaks can still end below the wish.
        const auto gain = float(std::pow(10, (decibels - loudness()) / 20));
        for (float& sample : samples_) sample *= gain;
        limit(0.8f);
    }
}

// Turned down around each peak, as a hand at the mixer would: nothing crackles.
void Wave::limit(float peak) {
    constexpr std::size_t BLOCK = RATE / 250;
    // Two blocks more than the full ones: one for a broken block at the end, one because the ramp
    // below reads the block after the current one.
    const std::size_t count = samples_.size() / BLOCK + 2;
    std::vector<float> free(count, 1), gain(count, 1);
    for (std::size_t i = 0; i < samples_.size(); ++i)
        if (const float loud = std::abs(samples_[i]); loud > peak) free[i / BLOCK] = std::min(free[i / BLOCK], peak / loud);
    // Each block takes the least gain of itself and its neighbours. The ramp from one block to the
    // next then never rises above what the louder one allows: a sample of 1.6 with a peak of 0.8
    // asks for 0.5, and both ends of its ramp are at 0.5 or less.
    for (std::size_t i = 0; i < count; ++i) gain[i] = std::min({free[i - (i > 0)], free[i], free[std::min(i + 1, count - 1)]});
    for (std::size_t i = 0; i < samples_.size(); ++i) {
        const float share = float(i % BLOCK) / BLOCK;
        samples_[i] *= gain[i / BLOCK] * (1 - share) + gain[i / BLOCK + 1] * share;
    }
}

void Wave::end(double silence) {
    if (loop_) return;
    constexpr std::size_t FADE = RATE * 3 / 100;
    float most = 0;
    for (const float sample : samples_) most = std::max(most, std::abs(sample));
    // The last sample above a thousandth of the peak, 60 dB down, is where hearing is taken to
    // end. In pure silence there is none, and at most the 30 ms of the fade are left.
    const auto heard = std::find_if(samples_.rbegin(), samples_.rend(), [&](float sample) { return std::abs(sample) > most / 1000; });
    const std::size_t end = std::min(samples_.size(), std::size_t(samples_.rend() - heard) + FADE);
    for (std::size_t i = 0; i < std::min(FADE, end); ++i) samples_[end - 1 - i] *= float(i) / FADE;
    samples_.resize(end);
    // Cut first, then lengthened: only so is the added silence made of zeros and not of the old
    // tail.
    samples_.resize(end + std::size_t(silence * RATE));
}

std::string Wave::vorbis(float quality) const {
    std::string out;
    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 1, RATE, quality)) throw std::runtime_error("the sound encoder refused its settings");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    // A fixed serial number, so that the same samples do not give different streams from build to
    // build.
    ogg_stream_init(&stream, 1);
    const auto append = [&](const ogg_page& page) {
        out.append(reinterpret_cast<const char*>(page.header), std::size_t(page.header_len));
        out.append(reinterpret_cast<const char*>(page.body), std::size_t(page.body_len));
    };
    ogg_packet head, notes, codes, packet;
    vorbis_analysis_headerout(&state, &comment, &head, &notes, &codes);
    // The three headers come first and are flushed, because Vorbis wants its sound to begin on a
    // fresh page.
    for (ogg_packet* one : {&head, &notes, &codes}) ogg_stream_packetin(&stream, one);
    ogg_page page;
    while (ogg_stream_flush(&stream, &page)) append(page);

    const int step = 4096;
    for (std::size_t from = 0;; from += step) {
        // 10000 samples go in as 4096, 4096, 1808 and then 0. The 0 tells the encoder that the
        // sound is over; the loop leaves only after the blocks that this sets free have been
        // fetched.
        const int count = int(std::min<std::size_t>(step, samples_.size() - std::min(from, samples_.size())));
        float** buffer = vorbis_analysis_buffer(&state, std::max(count, 1));
        for (int i = 0; i < count; ++i) buffer[0][i] = samples_[from + std::size_t(i)];
        vorbis_analysis_wrote(&state, count);
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                while (ogg_stream_pageout(&stream, &page)) append(page);
            }
        }
        if (count == 0) break;
    }
    while (ogg_stream_flush(&stream, &page)) append(page);
    // Taken down in the reverse order of their making; the info goes last because the encoder
    // state refers to it.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return out;
}

}
