/*
 * Keeps one list of players and one of streams that are ending. `Step` runs in each frame's tween
 * step, moves the players on and drops the streams that are over; `ShowPictures` then lets the
 * players update their textures. Both go through `EachPlayer`, which first forgets destroyed
 * players.
 */
#include "engine/media/MediaSystem.h"

#include <algorithm>
#include <vector>

#include "engine/core/World.h"
#include "engine/media/AudioSource.h"
#include "engine/media/SoundOutput.h"
#include "engine/media/VideoPlayer.h"
#include "engine/media/VideoStream.h"

namespace sixfold {
namespace {

struct Running {
  std::vector<Ref<VideoPlayer>> players;
  std::vector<std::unique_ptr<VideoStream>> ending;
};
Running& All() {
  static Running all;
  return all;
}

template <class F>
void EachPlayer(F&& call) {
  auto& players = All().players;
  std::erase_if(players, [](const auto& player) { return !player || player->Destroyed(); });
  // Goes through a copy, as a callback may prepare another player, which adds to the list.
  for (const Ref<VideoPlayer>& ref : std::vector(players))
    if (VideoPlayer* player = ref.Get(); player && !player->Destroyed()) Guard(player, "video", [&] { call(*player); });
}

}  // namespace

void MediaSystem::Install(World& world) {
  const auto end = [](void*) {
    All() = {};
    SoundOutput::Close();
  };
  // The pointer holds nothing, but its deleter still runs when the step's function is destroyed,
  // and clears the lists and closes the sound.
  world.AddStep(FrameStep::Tweens, [atWorldsEnd = std::shared_ptr<void>(nullptr, end)] { Step(); });
}

void MediaSystem::Step() {
  const World& world = World::Get();
  // A player that stands still is stepped by 0 all the same, so that it can finish preparing or
  // notice a failure.
  EachPlayer([&](VideoPlayer& player) { player.Step(player.Live() && !world.Paused() ? world.delta : 0); });
  std::erase_if(All().ending, [](const auto& stream) { return stream->Over(); });
}

void MediaSystem::ShowPictures() {
  EachPlayer([](VideoPlayer& player) { player.ShowPicture(); });
}

void MediaSystem::Add(VideoPlayer* player) {
  auto& players = All().players;
  if (std::find(players.begin(), players.end(), Ref(player)) == players.end()) players.emplace_back(player);
}

void MediaSystem::Retire(std::unique_ptr<VideoStream> stream) {
  stream->End();
  All().ending.push_back(std::move(stream));
}

bool MediaSystem::HasRetiredStreams() { return !All().ending.empty(); }

void RegisterMediaClasses() { RegisterClasses<AudioSource, AudioListener, VideoPlayer>(); }

}  // namespace sixfold
