/*
 * Copies the real clock once per Update, so readers between two updates get the same values. The
 * first reader creates the component, on a node that outlives scenes.
 */
#include "shell/UnScaledTime.h"

namespace sixfold {

float UnScaledTime::time() { return float(Live()->RealTime); }
float UnScaledTime::deltaTime() { return float(Live()->RealDeltaTime); }

UnScaledTime* UnScaledTime::Spawn() {
  Node* node = Node::Create("_UnScaledTime");
  node->SurviveScenes();
  Instance = node->Add<UnScaledTime>();
  Instance->RealTime = Time::RealNow();
  return Instance.Get();
}

void UnScaledTime::Update() {
  // Must come before RealTime moves on. After a stall of 3 seconds the delta is 1.
  RealDeltaTime = std::clamp(Time::RealNow() - RealTime, 0.0, 1.0);
  RealTime = Time::RealNow();
}

}  // namespace sixfold
