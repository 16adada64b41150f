// Keeps the videos going with the frames.
#pragma once
#include <memory>

namespace sixfold {

class VideoPlayer;
class VideoStream;
class World;

class MediaSystem {
 public:
  static void Install(World& world);
  static void ShowPictures();  // before drawing: those of this moment

 private:
  friend class VideoPlayer;
  static void Step();
  static void Add(VideoPlayer* player);
  static void Retire(std::unique_ptr<VideoStream> stream);  // its thread ends aside
};

void RegisterMediaClasses();  // what templates may name

}  // namespace sixfold
