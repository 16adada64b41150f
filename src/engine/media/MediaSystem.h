// Advances the videos with the frames.
#pragma once
#include <memory>

namespace sixfold {

class VideoPlayer;
class VideoStream;
class World;

class MediaSystem {
 public:
  static void Install(World& world);
  static void ShowPictures();       // updates the videos' textures; call before drawing
  static bool HasRetiredStreams();  // videos that were stopped, but whose threads still run

 private:
  friend class VideoPlayer;
  static void Step();
  static void Add(VideoPlayer* player);
  static void Retire(std::unique_ptr<VideoStream> stream);  // ends its thread without blocking
};

void RegisterMediaClasses();  // the classes that templates can use

}  // namespace sixfold
