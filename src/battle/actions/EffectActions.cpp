#include "battle/actions/EffectActions.h"

#include "data/configs/ParamFormat.h"

namespace sixfold::action {

std::string PlayEffect::NormalizeEffectPath(std::string_view pathOrName) { return EffectAddress(pathOrName); }
std::string PlaySound::NormalizeSoundPath(std::string_view pathOrName) { return SoundAddress(pathOrName); }

void RegisterEffectActions() {}

}  // namespace sixfold::action
