// Videos through FFmpeg's libraries.
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/channel_layout.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/media/SoundOutput.h"
#include "engine/media/VideoDecoder.h"

namespace sixfold {
namespace {

// One deleter for all of FFmpeg's types. Some of its functions take the address of a pointer and
// set it to null, which here affects only the parameter.
struct Free {
  void operator()(AVFormatContext* file) const { avformat_close_input(&file); }
  void operator()(AVCodecContext* codec) const { avcodec_free_context(&codec); }
  void operator()(AVFrame* frame) const { av_frame_free(&frame); }
  void operator()(AVPacket* packet) const { av_packet_free(&packet); }
  void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
  void operator()(SwrContext* resampler) const { swr_free(&resampler); }
};
template <class T>
using Owned = std::unique_ptr<T, Free>;

// FFmpeg reports errors as negative numbers; other results are passed through.
int Check(int result, const char* what) {
  if (result >= 0) return result;
  char reason[AV_ERROR_MAX_STRING_SIZE] = {};
  av_strerror(result, reason, sizeof reason);
  throw std::runtime_error(std::string(what) + ": " + reason);
}

// One track of a file. Each has the file open for itself, so that one may run ahead of the others.
class Track {
 public:
  Track(const std::string& path, AVMediaType kind, int which) {
    AVFormatContext* opened = nullptr;
    // The prefix keeps a path with a colon from being read as a protocol, and the given format
    // rules out guessing from the content.
    Check(avformat_open_input(&opened, ("file:" + path).c_str(), av_find_input_format("mov"), nullptr), "open");
    // Owned at once, so that the file is closed if a later step throws.
    file_.reset(opened);
    for (unsigned i = 0; i < file_->nb_streams; ++i) {
      AVStream* at = file_->streams[i];
      // Counts down only at streams of the right kind: for which = 1 the first one lowers it to 0
      // and the second one is taken. After that it is negative, so no other matches.
      const bool wanted = at->codecpar->codec_type == kind && which-- == 0;
      // Packets of the other streams are then not handed out, which spares reading them for
      // nothing.
      at->discard = wanted ? AVDISCARD_DEFAULT : AVDISCARD_ALL;
      if (wanted) stream_ = at;
    }
    if (!stream_) throw std::runtime_error("no such track");
    const AVCodec* decoder = avcodec_find_decoder(stream_->codecpar->codec_id);
    if (!decoder) throw std::runtime_error("unknown kind of data");
    codec_.reset(avcodec_alloc_context3(decoder));
    Check(avcodec_parameters_to_context(codec_.get(), stream_->codecpar), "parameters");
    codec_->pkt_timebase = stream_->time_base;
    constexpr int kThreads = 4, kManyPixels = 640 * 640;
    // 1280 x 720 is 921600 pixels and gets four threads; 640 x 360 is 230400 and gets one, as does
    // sound, which has no size.
    codec_->thread_count = codec_->width * codec_->height > kManyPixels ? kThreads : 1;
    Check(avcodec_open2(codec_.get(), decoder, nullptr), "decoder");
  }

  // None at the end. What is broken within the file is left out.
  AVFrame* Next() {
    while (true) {
      // The codec is asked first and gets another packet only when it has no frame ready, since
      // one packet may give none or several.
      const int got = avcodec_receive_frame(codec_.get(), frame_.get());
      if (got == 0) return frame_.get();
      if (got == AVERROR_EOF) return nullptr;
      if (got != AVERROR(EAGAIN) && got != AVERROR_INVALIDDATA) Check(got, "decode");
      // A failure to read counts as the end. The null packet then sent makes the codec give out
      // the frames it still holds, before it reports its own end.
      const bool more = av_read_frame(file_.get(), packet_.get()) >= 0;
      if (!more || packet_->stream_index == stream_->index) {
        if (more) LearnDelay(*packet_);
        avcodec_send_packet(codec_.get(), more ? packet_.get() : nullptr);
      }
      // Each read brings a new reference to data, which has to be released even if the packet was
      // of another stream.
      av_packet_unref(packet_.get());
    }
  }

  double TimeOf(const AVFrame& frame) const {
    const int64_t first = stream_->start_time == AV_NOPTS_VALUE ? 0 : stream_->start_time;
    // Counted from the start of the stream: with a time base of 1/1000 and a start of 3000, a
    // timestamp of 3500 is 0.5 seconds.
    return double(frame.best_effort_timestamp - first) * av_q2d(stream_->time_base);
  }

  void Restart() {
    Seek(0);
    // A new pass may skip to the same key pictures again. The learned delay belongs to the file
    // and is kept.
    skippedTo_ = INT64_MIN;
  }

  // Goes on at the last key picture before that moment, when that lies ahead. The index holds the times of decoding, a
  // seek goes by the times of showing: should it end at an earlier key picture after all, it is not tried again.
  void SkipTo(double moment, double from) {
    const int64_t first = stream_->start_time == AV_NOPTS_VALUE ? 0 : stream_->start_time;
    const int64_t timestamp = first + int64_t(moment / av_q2d(stream_->time_base));
    const AVIndexEntry* key =
        avformat_index_get_entry_from_timestamp(stream_, timestamp - delay_, AVSEEK_FLAG_BACKWARD);
    // Nothing is done without a key picture, when the last skip already aimed at this one or a
    // later one, or when it is not ahead of the current picture. Decoding simply goes on then.
    if (!key || key->timestamp <= skippedTo_ || double(key->timestamp - first) * av_q2d(stream_->time_base) <= from)
      return;
    skippedTo_ = key->timestamp;
    Seek(timestamp);
  }

  const AVFormatContext& File() const { return *file_; }
  const AVCodecContext& Codec() const { return *codec_; }

 private:
  void Seek(int64_t timestamp) {
    Check(av_seek_frame(file_.get(), stream_->index, timestamp, AVSEEK_FLAG_BACKWARD), "seek");
    // The codec still holds frames and references from the old place, which must not mix with the
    // new ones.
    avcodec_flush_buffers(codec_.get());
  }

  void LearnDelay(const AVPacket& packet) {
    // Only the largest difference is kept, so a skip aims rather too early than too late.
    if (packet.flags & AV_PKT_FLAG_KEY && packet.pts != AV_NOPTS_VALUE && packet.dts != AV_NOPTS_VALUE)
      delay_ = std::max(delay_, packet.pts - packet.dts);
  }

  Owned<AVFormatContext> file_;
  // Belongs to file_.
  AVStream* stream_ = nullptr;
  Owned<AVCodecContext> codec_;
  Owned<AVFrame> frame_{av_frame_alloc()};
  Owned<AVPacket> packet_{av_packet_alloc()};
  int64_t delay_ = 0;              // between the decoding of a key picture and its showing
  int64_t skippedTo_ = INT64_MIN;  // the key picture that the last skip of this pass was meant to reach
};

// Turns one track into 16-bit stereo at the device's rate. The codec's frames rarely match the
// size that is asked for, so what is left over waits in ready_ for the next call.
class SoundTrack {
 public:
  SoundTrack(const std::string& path, int which) : track_(path, AVMEDIA_TYPE_AUDIO, which) {}

  size_t Read(int16_t* samples, size_t room) {
    constexpr size_t kChannels = SoundOutput::kChannels;
    while (ready_.size() < room && !over_) Decode();
    // Less than the room is filled only at the end of the track, and only whole frames are given
    // out, so left and right cannot change places.
    const size_t count = std::min(room, ready_.size()) / kChannels * kChannels;
    std::copy_n(ready_.begin(), count, samples);
    ready_.erase(ready_.begin(), ready_.begin() + std::ptrdiff_t(count));
    return count;
  }

 private:
  void Decode() {
    const AVFrame* frame = track_.Next();
    if (!resampler_) {
      // A track without a single frame has no format to open the resampler with and is over at
      // once.
      if (!frame) return void(over_ = true);
      Open(*frame);
      // What begins later than the pictures is preceded by silence.
      const double silence = std::clamp(track_.TimeOf(*frame), 0.0, 3600.0);
      ready_.resize(size_t(silence * SoundOutput::kRate) * SoundOutput::kChannels);
    }
    // An upper limit, not the exact number: the buffer grows by it and is cut back below to what
    // was really converted.
    const int room = swr_get_out_samples(resampler_.get(), frame ? frame->nb_samples : 0);
    const size_t before = ready_.size();
    ready_.resize(before + size_t(std::max(room, 0)) * SoundOutput::kChannels);
    // Taken after the resize, which may have moved the samples.
    auto* to = reinterpret_cast<uint8_t*>(ready_.data() + before);
    // Without a frame the resampler gets null and gives out the rest that it held back.
    const auto** from = frame ? const_cast<const uint8_t**>(frame->extended_data) : nullptr;
    const int got = swr_convert(resampler_.get(), &to, room, from, frame ? frame->nb_samples : 0);
    ready_.resize(before + size_t(std::max(got, 0)) * SoundOutput::kChannels);
    over_ = !frame;
  }

  void Open(const AVFrame& frame) {
    SwrContext* made = nullptr;
    AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO, layout = frame.ch_layout;
    Check(swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_S16, SoundOutput::kRate, &layout,
                              AVSampleFormat(frame.format), frame.sample_rate, 0, nullptr),
          "sound");
    // Owned before it is initialised, so that a failure there frees it.
    resampler_.reset(made);
    Check(swr_init(made), "sound");
  }

  Track track_;
  Owned<SwrContext> resampler_;
  std::vector<int16_t> ready_;
  bool over_ = false;
};

// Joins the first picture track of a file with all its sound tracks. Each sound track reads the
// file for itself, so Restart and SkipTo move the pictures only and leave the sound where it is.
class Decoder final : public VideoDecoder {
 public:
  explicit Decoder(const std::string& path) : path_(path), pictures_(path, AVMEDIA_TYPE_VIDEO, 0) {
    const AVFormatContext& file = pictures_.File();
    for (unsigned i = 0; i < file.nb_streams; ++i)
      if (file.streams[i]->codecpar->codec_type == AVMEDIA_TYPE_AUDIO) sounds_.emplace_back();
  }

  bool Next(VideoPicture& picture, double& start) override {
    const AVFrame* frame = pictures_.Next();
    if (!frame) return false;
    // Remembered for SkipTo, which goes forward only.
    start = last_ = pictures_.TimeOf(*frame);
    picture = ToPicture(*frame);
    return true;
  }

  void Restart() override {
    pictures_.Restart();
    last_ = 0;
  }

  void SkipTo(double moment) override { pictures_.SkipTo(moment, last_); }

  int SoundTracks() const override { return int(sounds_.size()); }
  size_t ReadSound(int track, int16_t* samples, size_t room) override try {
    std::unique_ptr<SoundTrack>& sound = sounds_[size_t(track)];
    if (!sound) sound = std::make_unique<SoundTrack>(path_, track);
    return sound->Read(samples, room);
  } catch (const std::runtime_error&) {
    // VideoSound takes 0 as the end of the track and does not ask for it again.
    return 0;  // a track that can't be decoded keeps silent
  }

 private:
  VideoPicture ToPicture(const AVFrame& from) {
    const bool fits = from.format == AV_PIX_FMT_YUV420P || from.format == AV_PIX_FMT_YUVJ420P;
    // A fitting frame is only referenced, without copying its pixels; the others are converted
    // into a new one. The shared pointer takes over either.
    std::shared_ptr<AVFrame> kept(fits ? av_frame_clone(&from) : Convert(from), Free());
    if (!kept) throw std::runtime_error("out of memory");
    VideoPicture picture;
    picture.y = kept->data[0], picture.u = kept->data[1], picture.v = kept->data[2];
    picture.yStride = kept->linesize[0], picture.uvStride = kept->linesize[1];
    picture.width = kept->width, picture.height = kept->height;
    picture.fullRange = kept->color_range == AVCOL_RANGE_JPEG || kept->format == AV_PIX_FMT_YUVJ420P;
    constexpr int kHighDefinition = 720;  // of files that do not say what their colours mean
    // The shorter side decides, so 1280 x 720 and 720 x 1280 both count as high definition, and
    // 640 x 360 does not.
    picture.wideGamut = kept->colorspace == AVCOL_SPC_UNSPECIFIED
                            ? std::min(kept->width, kept->height) >= kHighDefinition
                            : kept->colorspace == AVCOL_SPC_BT709;
    // The plane pointers above lead into this frame, so they are valid only as long as the owner
    // is kept.
    picture.owner = std::move(kept);
    return picture;
  }

  AVFrame* Convert(const AVFrame& from) {
    Owned<AVFrame> to(av_frame_alloc());
    if (!to) return nullptr;
    to->format = AV_PIX_FMT_YUV420P;
    to->width = from.width, to->height = from.height;
    to->color_range = from.color_range, to->colorspace = from.colorspace;
    Check(av_frame_get_buffer(to.get(), 0), "picture");
    // The function either returns the old scaler, if sizes and format still match, or frees it and
    // makes another. It is therefore released first, or it would be freed twice.
    scaler_.reset(sws_getCachedContext(scaler_.release(), from.width, from.height, AVPixelFormat(from.format),
                                       to->width, to->height, AV_PIX_FMT_YUV420P, SWS_BILINEAR, nullptr, nullptr,
                                       nullptr));
    if (!scaler_) throw std::runtime_error("unknown kind of picture");
    sws_scale(scaler_.get(), from.data, from.linesize, 0, from.height, to->data, to->linesize);
    return to.release();
  }

  const std::string path_;
  Track pictures_;
  std::vector<std::unique_ptr<SoundTrack>> sounds_;  // opened when they are first read
  Owned<SwsContext> scaler_;
  double last_ = 0;  // where the last picture begins
};

}  // namespace
}  // namespace sixfold

// The caller owns the result. A file that can't be opened is reported by an exception, and the log
// level holds for the whole process.
extern "C" sixfold::VideoDecoder* OpenVideoDecoder(const char* path) {
  av_log_set_level(AV_LOG_QUIET);
  return new sixfold::Decoder(path);
}
