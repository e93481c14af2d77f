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

Wave::Wave(double seconds, bool loop, std::uint32_t seed)
    : samples_(std::size_t(seconds * RATE)), loop_(loop), seed_(seed * 747796405u + 1) {}

double Wave::chance() {
    seed_ ^= seed_ << 13, seed_ ^= seed_ >> 17, seed_ ^= seed_ << 5;
    return seed_ / 4294967296.0;
}

template<class Source> void Wave::lay(double at, double length, Source source) {
    const auto start = std::size_t(std::max(0.0, at) * RATE), count = std::size_t(length * RATE);
    for (std::size_t i = 0; i < count; ++i) {
        std::size_t place = start + i;
        if (place >= samples_.size()) {
            if (!loop_) return;
            place %= samples_.size();
        }
        samples_[place] += float(source(double(i) / RATE));
    }
}

void Wave::tone(double at, double length, double from, double to, double volume, Tone tone, double vibrato) {
    double phase = 0;
    lay(at, length, [&](double t) {
        const double share = t / length, pitch = from * std::pow(to / from, share) * (1 + vibrato * std::sin(t * TURN * 6));
        phase += pitch / RATE;
        const double edge = std::min({1.0, t / 0.008, (length - t) / std::min(0.05, length / 2)}), a = phase * TURN;
        const double wave = tone == Tone::Sine   ? std::sin(a)
                            : tone == Tone::Soft ? std::sin(a) + 0.25 * std::sin(2 * a) + 0.1 * std::sin(3 * a)
                                                 : 0.7 * std::sin(a) + 0.5 * std::sin(2 * a) + 0.4 * std::sin(3 * a) +
                                                       0.25 * std::sin(4 * a) + 0.15 * std::sin(5 * a);
        return wave * volume * edge;
    });
}

void Wave::pluck(double at, double note, double volume, double ring) {
    const double f = hertz(note);
    lay(at, ring * 3, [&](double t) {
        const double a = t * f * TURN, start = std::min(1.0, t / 0.003), out = std::min(1.0, (ring * 3 - t) / 0.05);
        return volume * start * out *
               (std::exp(-t / ring) * std::sin(a) + 0.45 * std::exp(-t / (ring * 0.5)) * std::sin(2 * a + 0.3) +
                   0.25 * std::exp(-t / (ring * 0.3)) * std::sin(3 * a) + 0.14 * std::exp(-t / (ring * 0.2)) * std::sin(4 * a));
    });
}

void Wave::mallet(double at, double note, double volume, double ring) {
    const double f = hertz(note);
    lay(at, ring * 4, [&](double t) {
        const double a = t * f * TURN, start = std::min(1.0, t / 0.002), out = std::min(1.0, (ring * 4 - t) / 0.05);
        return volume * start * out *
               (std::exp(-t / ring) * std::sin(a) + 0.3 * std::exp(-t / (ring * 0.18)) * std::sin(3.98 * a) +
                   0.08 * std::exp(-t / 0.02) * std::sin(9.2 * a));
    });
}

void Wave::bell(double at, double note, double volume, double ring) {
    const double f = hertz(note);
    lay(at, ring * 3, [&](double t) {
        const double a = t * f * TURN, start = std::min(1.0, t / 0.002), out = std::min(1.0, (ring * 3 - t) / 0.05);
        return volume * start * out *
               (std::exp(-t / ring) * std::sin(a) + 0.5 * std::exp(-t / (ring * 0.6)) * std::sin(2.76 * a) +
                   0.25 * std::exp(-t / (ring * 0.3)) * std::sin(5.4 * a));
    });
}

void Wave::flute(double at, double length, double note, double volume) {
    const double f = hertz(note), whole = length + 0.12;
    double phase = 0;
    lay(at, whole, [&](double t) {
        const double sway = std::min(1.0, t / 0.4) * 0.004;
        phase += f * (1 + sway * std::sin(t * TURN * 5)) / RATE;
        const double a = phase * TURN, shape = std::min({1.0, t / 0.05, (whole - t) / 0.14});
        return volume * shape * (std::sin(a) + 0.22 * std::sin(2 * a) + 0.07 * std::sin(3 * a) + 0.012 * (chance() - 0.5));
    });
}

void Wave::noise(double at, double length, double volume, double low, double high, double attack) {
    const double keepHigh = std::exp(-TURN * high / RATE), keepLow = std::exp(-TURN * low / RATE);
    double upper = 0, upper2 = 0, lower = 0;
    lay(at, length, [&](double t) {
        upper = (chance() * 2 - 1) * (1 - keepHigh) + upper * keepHigh;
        upper2 = upper * (1 - keepHigh) + upper2 * keepHigh;
        lower = upper2 * (1 - keepLow) + lower * keepLow;
        const double shape = std::min(1.0, t / attack) * std::pow(std::max(0.0, 1 - t / length), 1.6);
        return (upper2 - lower) * volume * 3 * shape;
    });
}

void Wave::thump(double at, double volume, double pitch, double length) {
    double phase = 0;
    lay(at, length, [&](double t) {
        phase += pitch * (1 + 1.4 * std::exp(-t / 0.02)) / RATE;
        return volume * std::sin(phase * TURN) * std::min(1.0, t / 0.002) * std::pow(1 - t / length, 2);
    });
}

void Wave::echo(double delay, double share) {
    const auto shift = std::size_t(delay * RATE);
    if (shift >= samples_.size()) return;
    for (std::size_t i = shift; i < samples_.size(); ++i) samples_[i] += samples_[i - shift] * float(share);
}

void Wave::level(double peak) {
    float most = 0;
    for (const float sample : samples_) most = std::max(most, std::abs(sample));
    if (most > 0)
        for (float& sample : samples_) sample *= float(peak) / most;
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
    ogg_stream_init(&stream, 1);
    const auto append = [&](const ogg_page& page) {
        out.append(reinterpret_cast<const char*>(page.header), std::size_t(page.header_len));
        out.append(reinterpret_cast<const char*>(page.body), std::size_t(page.body_len));
    };
    ogg_packet head, notes, codes, packet;
    vorbis_analysis_headerout(&state, &comment, &head, &notes, &codes);
    for (ogg_packet* one : {&head, &notes, &codes}) ogg_stream_packetin(&stream, one);
    ogg_page page;
    while (ogg_stream_flush(&stream, &page)) append(page);

    // Softly limited, so that many notes at once never crackle.
    const int step = 4096;
    for (std::size_t from = 0;; from += step) {
        const int count = int(std::min<std::size_t>(step, samples_.size() - std::min(from, samples_.size())));
        float** buffer = vorbis_analysis_buffer(&state, std::max(count, 1));
        for (int i = 0; i < count; ++i) buffer[0][i] = std::tanh(samples_[from + std::size_t(i)]);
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
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return out;
}

}
