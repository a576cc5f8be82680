/*
 * Compresses a track into an Ogg Vorbis file held in memory. encode() checks the track and hands
 * it block by block to Encoder, which passes it through the Vorbis analysis, packs the packets
 * into Ogg pages and appends these to one string. The order is fixed: the headers are written on
 * construction, then room() and take() alternate, and a last take(0) closes the stream.
 */
#include "Encoding.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <stdexcept>

namespace {

constexpr float quality = 0.4f;  // Less takes longer, for then the encoder weighs what to leave out.
constexpr long block = 4096;

class Encoder {
public:
    Encoder(int channels, const std::vector<std::string>& notes) {
        vorbis_info_init(&m_info);
        vorbis_comment_init(&m_comment);
        for (const std::string& note : notes) vorbis_comment_add(&m_comment, note.c_str());
        if (vorbis_encode_init_vbr(&m_info, channels, sampleRate, quality) != 0)
            throw std::runtime_error("Vorbis doesn't take this sound");
        vorbis_analysis_init(&m_state, &m_info);
        vorbis_block_init(&m_state, &m_block);
        ogg_stream_init(&m_stream, 1);  // Always the same, so that the same sound gives the same file.
        ogg_packet head[3];
        vorbis_analysis_headerout(&m_state, &m_comment, &head[0], &head[1], &head[2]);
        for (ogg_packet& packet : head) ogg_stream_packetin(&m_stream, &packet);
        // Flushing ends the page even if it isn't full, for the format wants the sound to begin on
        // a fresh one.
        for (ogg_page page; ogg_stream_flush(&m_stream, &page) != 0;) write(page);
    }

    ~Encoder() {
        // In reverse order of setting up: the state refers to m_info, which therefore goes last.
        ogg_stream_clear(&m_stream);
        vorbis_block_clear(&m_block);
        vorbis_dsp_clear(&m_state);
        vorbis_comment_clear(&m_comment);
        vorbis_info_clear(&m_info);
    }

    // One pointer for each channel, with space for `block` samples. Ask anew before each take().
    float** room() { return vorbis_analysis_buffer(&m_state, block); }

    // Of what lies in the room; 0 ends the file.
    void take(long samples) {
        vorbis_analysis_wrote(&m_state, int(samples));
        while (vorbis_analysis_blockout(&m_state, &m_block) == 1) {
            vorbis_analysis(&m_block, nullptr);
            vorbis_bitrate_addblock(&m_block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&m_state, &packet) != 0;) {
                ogg_stream_packetin(&m_stream, &packet);
                for (ogg_page page; ogg_stream_pageout(&m_stream, &page) != 0;) write(page);
            }
        }
    }

    std::string bytes;

private:
    void write(const ogg_page& page) {
        // The page only points into the stream's own memory, so it is copied before the next one
        // is asked for.
        bytes.append(reinterpret_cast<const char*>(page.header), page.header_len);
        bytes.append(reinterpret_cast<const char*>(page.body), page.body_len);
    }

    vorbis_info m_info;
    vorbis_comment m_comment;
    vorbis_dsp_state m_state;
    vorbis_block m_block;
    ogg_stream_state m_stream;
};

}  // namespace

std::string encode(const Track& track, const std::vector<std::string>& notes) {
    const size_t length = track.left().size();
    if (length == 0) throw std::runtime_error("There are no notes");
    // Refused rather than clipped, so the mix has to be turned down beforehand.
    if (track.peak() > 0.97f) throw std::runtime_error("It is too loud");
    const int channels = track.isMono() ? 1 : 2;
    Encoder encoder(channels, notes);
    for (size_t first = 0; first < length; first += block) {
        // The last block may be shorter: 10000 samples go in as 4096, 4096 and 1808.
        const size_t count = std::min<size_t>(block, length - first);
        float** const room = encoder.room();
        std::copy_n(&track.left()[first], count, room[0]);
        if (channels == 2) std::copy_n(&track.right()[first], count, room[1]);
        encoder.take(long(count));
    }
    encoder.take(0);
    return std::move(encoder.bytes);
}
