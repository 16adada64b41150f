// Buffs that change several attributes by their own rules. They apply once, and again when refreshed.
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

class SpeedToDefense final : public Buff {  // converts all speed but 1
  void OnRefresh() override { PlayAnew(); }
  void PlayBuff(Character* owner) override;
};

// "4,4": each application lowers physical attack by another 4 percent, up to four stacks.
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
