// Synthesises every sound and piece of music of the game.
//   make_sounds OUT           writes what is missing or older than this program, as OUT/Assets/Audio/**.ogg
//   make_sounds --check OUT   listens to what was written: fails on peaks that would clip, on what a phone doesn't
//   play, and on music that is short, too quiet, too loud, or clicks where it begins again
#include <vorbis/vorbisenc.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iostream>
#include <mutex>
#include <stdexcept>
#include <string>
#include <thread>

#include "sounds/Effects.h"
#include "sounds/Music.h"

namespace sixfold::sounds {
namespace {

namespace fs = std::filesystem;

struct Clip {
  std::string name;
  std::function<std::vector<Sound>()> make;
  float quality;
  bool loops;
};

constexpr float kMusicLoudness = 0.068f, kEffectLoudness = 0.11f;
constexpr float kMusicPeak = 0.5f, kEffectPeak = 0.25f;  // a critical hit is four effects at once, over the music

float Gain(float decibels) { return std::pow(10.0f, decibels / 20); }

float Peak(const std::vector<Sound>& channels) {
  float peak = 0;
  for (const Sound& channel : channels) peak = std::max(peak, channel.Peak());
  return peak;
}

// Brings a clip to a loudness; peaks that then stand out are rounded off below the limit.
void Even(std::vector<Sound>& channels, float loudness, float seconds, float bass, float limit) {
  const float round = 0.6f * limit;
  const float gain = std::min(loudness / Loudness(channels, seconds, bass), 1.6f * limit / Peak(channels));
  for (Sound& channel : channels) {
    for (float& x : channel.wave) {
      x *= gain;
      const float over = (std::abs(x) - round) / (limit - round);
      if (over > 0) x = std::copysign(round + (limit - round) * std::tanh(over), x);
    }
  }
}

std::vector<Sound> Make(const Effect& effect) {
  Sound sound = effect.make();
  sound.HighPass(40);
  std::vector<float>& wave = sound.wave;
  const auto heard = [floor = 0.004f * sound.Peak()](float x) { return std::abs(x) > floor; };
  wave.erase(std::find_if(wave.rbegin(), wave.rend(), heard).base(), wave.end());
  wave.erase(wave.begin(), std::find_if(wave.begin(), wave.end(), heard));
  wave.resize(std::min(wave.size(), Samples(effect.longest)));
  sound.Fade(0.001f, std::min(0.3f, sound.Seconds() / 4));
  wave.resize(wave.size() + Samples(0.02f));  // SDL_mixer loses the last 16 ms when it resamples: a click would click

  std::vector<Sound> channels{std::move(sound)};
  Even(channels, kEffectLoudness * Gain(effect.louder), 0.2f, 150, kEffectPeak);
  return channels;
}

std::vector<Sound> Make(const Piece& piece) {
  std::vector<Sound> channels = piece.play();
  // Equally loud on a phone, whose speaker plays no bass.
  Even(channels, kMusicLoudness * Gain(piece.louder), 25, 250, kMusicPeak);
  return channels;
}

std::vector<Clip> Clips() {
  std::vector<Clip> clips;  // the long ones first
  for (const Piece& piece : Music()) {
    clips.push_back({std::string("Music/") + piece.name, [piece] { return Make(piece); }, 0.1f, true});
  }
  for (const Effect& effect : Effects()) {
    clips.push_back({std::string("Sound/") + effect.name, [effect] { return Make(effect); }, 0.4f, false});
  }
  return clips;
}

// Ogg Vorbis, written aside and renamed, so that no half file is ever taken for a clip.
void Write(const fs::path& path, const std::vector<Sound>& channels, float quality) {
  vorbis_info info;
  vorbis_info_init(&info);
  if (vorbis_encode_init_vbr(&info, static_cast<long>(channels.size()), kRate, quality)) {
    throw std::runtime_error("the encoder refuses");
  }
  vorbis_comment comment;
  vorbis_dsp_state state;
  vorbis_block block;
  ogg_stream_state stream;
  vorbis_comment_init(&comment);
  vorbis_analysis_init(&state, &info);
  vorbis_block_init(&state, &block);
  ogg_stream_init(&stream, 1);

  const fs::path draft = path.string() + ".part";
  std::ofstream file(draft, std::ios::binary);
  const auto flush = [&] {
    for (ogg_page page; ogg_stream_flush(&stream, &page);) {
      file.write(reinterpret_cast<char*>(page.header), page.header_len);
      file.write(reinterpret_cast<char*>(page.body), page.body_len);
    }
  };

  ogg_packet headers[3];
  vorbis_analysis_headerout(&state, &comment, &headers[0], &headers[1], &headers[2]);
  for (ogg_packet& header : headers) ogg_stream_packetin(&stream, &header);
  flush();

  constexpr size_t kPart = 4096;
  const size_t length = channels[0].wave.size();
  for (size_t at = 0, part = 1; part; at += part) {
    part = std::min(kPart, length - at);
    float** room = vorbis_analysis_buffer(&state, kPart);
    for (size_t i = 0; i < channels.size(); ++i) std::copy_n(&channels[i].wave[at], part, room[i]);
    vorbis_analysis_wrote(&state, static_cast<int>(part));  // none: the end
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      for (ogg_packet packet; vorbis_bitrate_flushpacket(&state, &packet);) ogg_stream_packetin(&stream, &packet);
    }
  }
  flush();

  ogg_stream_clear(&stream);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&state);
  vorbis_comment_clear(&comment);
  vorbis_info_clear(&info);
  file.close();
  if (!file) throw std::runtime_error("cannot write " + draft.string());
  fs::rename(draft, path);
}

std::vector<Sound> Read(const fs::path& path) {
  OggVorbis_File file;
  if (ov_fopen(path.c_str(), &file)) throw std::runtime_error("missing or broken");
  std::vector<Sound> channels(static_cast<size_t>(ov_info(&file, -1)->channels));
  int section;
  float** part;
  for (long count; (count = ov_read_float(&file, &part, 4096, &section)) > 0;) {
    for (size_t i = 0; i < channels.size(); ++i)
      channels[i].wave.insert(channels[i].wave.end(), part[i], part[i] + count);
  }
  ov_clear(&file);
  return channels;
}

void Check(const fs::path& path, bool loops) {
  const std::vector<Sound> channels = Read(path);
  if (Peak(channels) > 1.4f * (loops ? kMusicPeak : kEffectPeak)) throw std::runtime_error("its peaks are too high");
  const float loudness = Loudness(channels, 0.2f);
  if (loudness < 0.02f) throw std::runtime_error("is hardly heard");
  constexpr float kPhone = 300;  // its speaker plays nothing below
  if (Loudness(channels, 0.2f, kPhone) < 0.55f * loudness) throw std::runtime_error("vanishes on a phone's speaker");
  if (!loops) return;

  if (channels[0].Seconds() < 90) throw std::runtime_error("repeats too soon");
  const float heard = Loudness(channels, 25, kPhone) / kMusicLoudness;
  if (heard < 0.8f || heard > 1.25f) throw std::runtime_error("is not as loud as the other music");
  for (const Sound& channel : channels) {
    const std::vector<float>& wave = channel.wave;
    // How far a sample lies from where its neighbours lead: a click stands out.
    const auto bend = [&](size_t i) {
      const auto x = [&](size_t k) { return wave[(i + k) % wave.size()]; };
      return std::abs(x(0) - 3 * x(1) + 3 * x(2) - x(3));
    };
    const size_t near = Samples(0.03f), end = wave.size();
    float usual = 0, seam = 0;
    for (size_t i = end - near; i < end + near; ++i) {
      float& most = i + 3 >= end && i < end ? seam : usual;
      most = std::max(most, bend(i));
    }
    if (seam > 3 * usual) throw std::runtime_error("clicks where the loop joins");
  }
}

// Runs a task for every clip on all processors; false when one failed.
bool ForEach(const std::vector<Clip>& clips, const std::function<void(const Clip&)>& task) {
  std::atomic<size_t> next = 0;
  std::atomic<bool> good = true;
  std::mutex output;
  const auto work = [&] {
    for (size_t i; (i = next++) < clips.size();) {
      try {
        task(clips[i]);
      } catch (const std::exception& error) {
        const std::lock_guard lock(output);
        std::cerr << "make_sounds: " << clips[i].name << ": " << error.what() << "\n";
        good = false;
      }
    }
  };
  std::vector<std::jthread> threads(std::max(1u, std::thread::hardware_concurrency()));
  for (std::jthread& thread : threads) thread = std::jthread(work);
  threads.clear();
  return good;
}

int Run(const std::vector<std::string>& arguments) {
  const bool check = arguments.size() == 2 && arguments[0] == "--check";
  if (!check && arguments.size() != 1) {
    std::cerr << "Usage: make_sounds [--check] OUT\n";
    return 2;
  }
  const fs::path folder = fs::path(arguments.back()) / "Assets/Audio";
  const auto path = [&](const Clip& clip) { return folder / (clip.name + ".ogg"); };
  if (check) return !ForEach(Clips(), [&](const Clip& clip) { Check(path(clip), clip.loops); });

  for (const char* kind : {"Sound", "Music"}) fs::create_directories(folder / kind);
  const fs::file_time_type made = fs::last_write_time("/proc/self/exe");
  return !ForEach(Clips(), [&](const Clip& clip) {
    std::error_code none;
    const fs::file_time_type written = fs::last_write_time(path(clip), none);
    if (none || written < made) Write(path(clip), clip.make(), clip.quality);
  });
}

}  // namespace
}  // namespace sixfold::sounds

int main(int count, char** arguments) {
  try {
    return sixfold::sounds::Run({arguments + 1, arguments + count});
  } catch (const std::exception& error) {
    std::cerr << "make_sounds: " << error.what() << "\n";
    return 1;
  }
}
