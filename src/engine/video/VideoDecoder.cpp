/*
 * Decodes a film from a file or the web into pictures and stereo sound, which a player takes as it
 * needs them. Read stays inside Run until the film ends, so it belongs on a thread of its own: Add
 * blocks it while the buffer is full, until TakePicture or TakeSound makes room or Stop is called.
 * The queues and flags that both sides touch are guarded by one lock. The library's objects belong
 * to a Reader that lives for one call of Read.
 */
#include "engine/video/VideoDecoder.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <memory>
#include <utility>

#include "engine/data/DataError.h"
#include "engine/data/Text.h"

namespace engine {

namespace {

// Pictures of 1920 by 1080 take 8,294,400 bytes each, so without sound the 13th fills the buffer.
constexpr std::size_t BYTES_AHEAD = 96 << 20;  // for pictures and sound: in many files the sound of a second comes after all of its pictures
constexpr std::int64_t MAX_PIXELS = 4096 * 2304;

// A deleter for the library's objects.
template <auto Free> struct GiveBack {
    template <class T> void operator()(T* p_object) const { Free(&p_object); }
};
template <class T, auto Free> using Owned = std::unique_ptr<T, GiveBack<Free>>;

void Check(int p_result, const char* p_what) {
    if (p_result >= 0) return;
    char reason[AV_ERROR_MAX_STRING_SIZE] = "";
    av_strerror(p_result, reason, sizeof(reason));
    throw DataError(Text("the film cannot be ", p_what, ": ", reason));
}

// One stream of a video, with pictures or sound.
struct Track {
    int index = -1;
    AVRational unit = {0, 1};
    Owned<AVCodecContext, avcodec_free_context> decoder;

    // The index stays negative if there is no such stream or no decoder for it, and no packet then
    // matches the track.
    void Open(AVFormatContext& p_file, AVMediaType p_type) {
        const AVCodec* codec = nullptr;
        index = av_find_best_stream(&p_file, p_type, -1, -1, &codec, 0);
        if (index < 0) return;
        const AVStream& stream = *p_file.streams[index];
        unit = stream.time_base;
        decoder.reset(avcodec_alloc_context3(codec));
        decoder->max_pixels = MAX_PIXELS;
        Check(avcodec_parameters_to_context(decoder.get(), stream.codecpar), "read");
        Check(avcodec_open2(decoder.get(), codec, nullptr), "read");
    }
};

}  // namespace

struct VideoDecoder::Reader {
    VideoDecoder& film;
    double skipped = 0;  // the seconds that were skipped
    Owned<AVFormatContext, avformat_close_input> file = {};
    Track pictures = {}, sound = {};
    Owned<SwrContext, swr_free> resampler = {};
    std::unique_ptr<SwsContext, decltype(&sws_freeContext)> scaler = {nullptr, &sws_freeContext};
    int width = 0, height = 0;
    Owned<AVPacket, av_packet_free> packet = Owned<AVPacket, av_packet_free>(av_packet_alloc());
    Owned<AVFrame, av_frame_free> frame = Owned<AVFrame, av_frame_free>(av_frame_alloc());

    // Opens a video. One from the web may redirect to other web addresses, but never to a local file.
    void Open(const std::string& p_address, const std::string& p_bearerToken) {
        const bool isOnWeb = p_address.starts_with("https://") || p_address.starts_with("http://");
        AVDictionary* options = nullptr;
        av_dict_set(&options, "protocol_whitelist", isOnWeb ? "http,https,tls,tcp" : "file", 0);
        if (isOnWeb) av_dict_set(&options, "tls_verify", "1", 0);
        if (isOnWeb) av_dict_set(&options, "rw_timeout", "10000000", 0);  // microseconds
        if (isOnWeb && !p_bearerToken.empty()) av_dict_set(&options, "headers", Text("Authorization: Bearer ", p_bearerToken, "\r\n").c_str(), 0);
        // Allocated by hand, because the callback has to be in place before the opening, which may
        // block for long. A nonzero answer from it makes the library give up.
        AVFormatContext* context = avformat_alloc_context();
        context->interrupt_callback = {[](void* p_film) { return static_cast<int>(static_cast<VideoDecoder*>(p_film)->hasStopped()); }, &film};
        // The prefix keeps a colon in a local path from being read as a protocol.
        const int result = avformat_open_input(&context, (isOnWeb ? p_address : "file:" + p_address).c_str(), nullptr, &options);
        // The library leaves the options it did not use in the dictionary, so it is freed before
        // Check can throw.
        av_dict_free(&options);
        Check(result, "opened");
        // Owned only now, as a failed opening has already freed the context.
        file.reset(context);
        Check(avformat_find_stream_info(context, nullptr), "read");
        pictures.Open(*context, AVMEDIA_TYPE_VIDEO);
        sound.Open(*context, AVMEDIA_TYPE_AUDIO);
        if (pictures.index < 0) throw DataError("there are no pictures in the film");
        if (sound.index >= 0) OpenResampler();
    }

    void OpenResampler() {
        constexpr int LEAST_RATE = 4000;  // samples per second; with less, a single sample could last for hours
        AVCodecContext& from = *sound.decoder;
        if (from.sample_rate < LEAST_RATE) throw DataError("the film cannot be heard");
        AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
        SwrContext* context = nullptr;
        Check(
            swr_alloc_set_opts2(&context, &stereo, AV_SAMPLE_FMT_S16, Samples::RATE, &from.ch_layout, from.sample_fmt, from.sample_rate, 0, nullptr),
            "heard");
        resampler.reset(context);
        Check(swr_init(context), "heard");
    }

    void Run() {
        // Seeks to the key frame before the start. Otherwise everything up to there is decoded and dropped.
        if (skipped > 0) av_seek_frame(file.get(), -1, static_cast<std::int64_t>(skipped * AV_TIME_BASE), AVSEEK_FLAG_BACKWARD);
        while (!film.hasStopped() && av_read_frame(file.get(), packet.get()) >= 0) {
            if (packet->stream_index == pictures.index) Decode(pictures, packet.get());
            if (packet->stream_index == sound.index) Decode(sound, packet.get());
            av_packet_unref(packet.get());
        }
        Decode(pictures, nullptr);  // flushes the decoders
        if (sound.index >= 0) Decode(sound, nullptr);
    }

    void Decode(const Track& p_track, const AVPacket* p_packet) {
        avcodec_send_packet(p_track.decoder.get(), p_packet);  // damaged packets are skipped
        while (avcodec_receive_frame(p_track.decoder.get(), frame.get()) >= 0) {
            const double time = TimeOf(p_track) - skipped;
            // With a start of 10 seconds, a frame at 12.5 gets the time 2.5, and one at 9.8,
            // decoded only because the key frame lies earlier, is dropped.
            if (skipped > 0 && time < 0) continue;
            if (&p_track == &pictures) film.Add({static_cast<float>(time), ToImage()});
            else film.Add(ToSamples());
        }
    }

    double TimeOf(const Track& p_track) const {
        // Some streams do not begin at 0. With a unit of 1/90000 and a start of 90000, a timestamp
        // of 180000 is 1 second.
        const std::int64_t start = file->streams[p_track.index]->start_time;
        return static_cast<double>(frame->best_effort_timestamp - (start == AV_NOPTS_VALUE ? 0 : start)) * av_q2d(p_track.unit);
    }

    // Scales each picture to the size of the first one.
    Image ToImage() {
        // isFull relies on the common size, as it multiplies the number of pictures by the size of
        // the first.
        if (width == 0) {
            width = frame->width;
            height = frame->height;
        }
        // The library reuses the scaler or frees it and makes another, so ownership is handed over
        // and taken back.
        scaler.reset(sws_getCachedContext(scaler.release(), frame->width, frame->height, static_cast<AVPixelFormat>(frame->format), width, height,
                                          AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
        if (!scaler) throw DataError("the pictures of the film cannot be shown");
        Image image(width, height);
        // Starts at the last row and steps backwards: for 1280 by 720, at byte 3,681,280 with
        // -5120 per row.
        std::uint8_t* const rows[] = {&image.pixels[static_cast<std::size_t>((height - 1) * width * 4)]};  // our rows begin at the bottom
        const int steps[] = {-width * 4};
        sws_scale(scaler.get(), frame->data, frame->linesize, 0, frame->height, rows, steps);
        return image;
    }

    Samples ToSamples() {
        Samples samples;
        samples.channels = 2;
        // An upper bound per channel, times two channels. The values shrink to the real count
        // after the conversion, and to none if it fails.
        samples.values.resize(static_cast<std::size_t>(swr_get_out_samples(resampler.get(), frame->nb_samples)) * 2);
        auto* values = reinterpret_cast<std::uint8_t*>(samples.values.data());
        const int count = swr_convert(resampler.get(), &values, static_cast<int>(samples.values.size() / 2),
                                      const_cast<const std::uint8_t**>(frame->extended_data), frame->nb_samples);
        samples.values.resize(static_cast<std::size_t>(std::max(count, 0)) * 2);
        return samples;
    }
};

void VideoDecoder::Read(const std::string& p_address, const std::string& p_bearerToken, float p_start) {
    av_log_set_level(AV_LOG_QUIET);  // errors are thrown instead
    Reader reader{*this, p_start};
    try {
        reader.Open(p_address, p_bearerToken);
    } catch (const DataError&) {
        if (hasStopped()) return;  // Stop also interrupts the opening
        throw;
    }
    {
        const std::lock_guard guard(lock);
        // An unknown duration is negative and becomes 0. The length is that of the whole film, not
        // lessened by the start.
        seconds = static_cast<float>(std::max<std::int64_t>(reader.file->duration, 0)) / AV_TIME_BASE;
    }
    reader.Run();
    const std::lock_guard guard(lock);
    // Lets TakePicture begin without a full buffer, which a short film never reaches.
    isRead = true;
}

void VideoDecoder::Add(Picture p_picture) {
    std::unique_lock guard(lock);
    // The check comes before the push, so the buffer may exceed its limit by one picture. After
    // Stop nothing waits, so that Run can end.
    change.wait(guard, [this] { return isStopped || !isFull(); });
    pictures.push_back(std::move(p_picture));
}

// Sound counts towards the limit as well, since hours of silence take next to no space in a file.
void VideoDecoder::Add(Samples p_samples) {
    std::unique_lock guard(lock);
    // Sound alone has filled the buffer, and isReady stays false without a picture, so waiting
    // here could last forever.
    if (isFull() && !hasBegun && pictures.empty()) throw DataError("the film has no pictures");
    change.wait(guard, [this] { return isStopped || !isFull(); });
    soundBytes += p_samples.values.size() * sizeof(p_samples.values[0]);
    sound.push_back(std::move(p_samples));
}

// Takes no lock itself, so callers must hold it.
bool VideoDecoder::isFull() const {
    return (pictures.empty() ? 0 : pictures.size() * pictures.front().image.pixels.size()) + soundBytes > BYTES_AHEAD;
}

// Returns the latest picture that is due. The first one is held back until the buffer is full.
std::optional<Image> VideoDecoder::TakePicture(float p_time) {
    const std::lock_guard guard(lock);
    std::optional<Image> latest;
    // Overdue pictures are dropped: with 0.04, 0.08 and 0.12 queued, a time of 0.1 returns the one
    // of 0.08. The first is taken whatever its time, and from then on the time decides.
    while (!pictures.empty() && (hasBegun ? pictures.front().time <= p_time : isFull() || isRead)) {
        latest = std::move(pictures.front().image);
        pictures.pop_front();
        hasBegun = true;
    }
    change.notify_all();
    return latest;
}

std::vector<Samples> VideoDecoder::TakeSound() {
    const std::lock_guard guard(lock);
    soundBytes = 0;
    change.notify_all();
    return std::exchange(sound, {});
}

float VideoDecoder::length() const {
    const std::lock_guard guard(lock);
    return seconds;
}

// True from the first picture on, even while TakePicture still holds it back.
bool VideoDecoder::isReady() const {
    const std::lock_guard guard(lock);
    return isRead || !pictures.empty();
}

// Sound that has not been taken does not count.
bool VideoDecoder::isOver() const {
    const std::lock_guard guard(lock);
    return isRead && pictures.empty();
}

void VideoDecoder::Stop() {
    const std::lock_guard guard(lock);
    isStopped = true;
    change.notify_all();
}

// The library's callback calls this during blocking reads, so the lock must not be held around
// library calls.
bool VideoDecoder::hasStopped() const {
    const std::lock_guard guard(lock);
    return isStopped;
}

}  // namespace engine
