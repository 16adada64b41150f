// Buffs that change several attributes by rules of their own. They do so once, and anew when they are renewed.
#pragma once
#include "battle/buffs/BuffParams.h"

namespace sixfold::buff {

class KinEmpower final : public Buff {  // "Spider:15": all primary attributes of a spider
  void OnRefresh() override { PlayAnew(); }
  void PlayBuff(Character* owner) override;
};

class NightEmpowered final : public Buff {  // "10%": all primary attributes
  void OnRefresh() override { PlayAnew(); }
  void PlayBuff(Character* owner) override;
};

class RegionEmpowered final : public Buff {  // "PhysicalAttack:20,Speed:10"
  void OnRefresh() override { PlayAnew(); }
  void PlayBuff(Character* owner) override;
};

class SpeedToDefense final : public Buff {  // all speed but 1
  void OnRefresh() override { PlayAnew(); }
  void PlayBuff(Character* owner) override;
};

// "4,4": each application takes 4 percent more of the physical attack, four times at most.
class Shatter final : public Buff {
 public:
  int StackCount() const override { return layers; }

 protected:
  void SetParam(std::string_view param) override;
  bool ShouldReplace(int, std::string_view) override { return true; }
  void OnRefresh() override { PlayAnew(); }
  void PlayBuff(Character* owner) override;

 private:
  float percentPerLayer = 0;
  int maxLayers = 0, layers = 0;
};

void RegisterEmpowers();

}  // namespace sixfold::buff
