/*
 * Looks up clips by key and plays them, music through one looping source and sounds through a pool
 * that grows when needed. Small tables map keys to fields of the clip record, and Load turns a
 * field into a clip. Music that gives way to a panel or a video is kept on one stack, where an
 * entry holds what played before it and may be popped in any order. Volumes are read from the
 * preferences and pushed to the sources and videos whenever they change.
 */
#include "shell/AudioManager.h"

#include <algorithm>
#include <functional>
#include <ranges>

#include "battle/Skill.h"
#include "battle/buffs/Buff.h"
#include "engine/core/Text.h"
#include "engine/media/AudioClip.h"
#include "engine/media/VideoPlayer.h"
#include "engine/platform/Preferences.h"
#include "shell/AudioClips.h"

namespace sixfold {
namespace {

// Saved settings are found again by these strings, so a changed key would send the player's choice
// back to its default.
constexpr char kMusicVolumeKey[] = "Setting_MusicVolume";
constexpr char kSoundVolumeKey[] = "Setting_SoundVolume";
constexpr char kMusicMutedKey[] = "Setting_MusicMuted";
constexpr char kSoundMutedKey[] = "Setting_SoundMuted";

using Clips = AudioClips;
using ClipField = AudioClipRef Clips::*;

// One row of a lookup table. It holds a member pointer and no clip, so the tables can be constexpr
// although the record is read at run time.
template <class Key>
struct ClipOf {
  Key key;
  ClipField clip;
};

// None for what is not in the table.
template <class Table, class Key>
ClipField FindClip(const Table& table, const Key& key) {
  // The first match wins, so a repeated key would hide the later row. Comparing with == lets a
  // std::string be found among string_view keys without a conversion.
  const auto found =
      std::find_if(std::begin(table), std::end(table), [&](const auto& entry) { return entry.key == key; });
  return found == std::end(table) ? nullptr : found->clip;
}

// A failed lookup passes through as a null clip, which PlaySound ignores and PlayMusic takes as a
// request for silence.
const AudioClip* Load(ClipField clip) { return clip ? (AudioManager::GetClips().*clip).Get() : nullptr; }

}  // namespace

AudioClips& AudioManager::GetClips() {
  // The lambda runs once, on the first call. If the file can't be read, the record stays as it was
  // built and isn't tried again.
  static AudioClips clips = [] {
    AudioClips read;
    if (const auto text = Assets::ReadText("Assets/Audio/clips.json")) ReadJson(*text, read);
    return read;
  }();
  return clips;
}

void AudioManager::OnAwake() {
  GetNode().GetOrAdd<AudioListener>();
  musicSource = GetNode().Add<AudioSource>();
  musicSource->SetLoop(true);
  // Sounds get a child node of their own. It starts without sources, as TakeSource adds them on
  // demand.
  soundPlayer = Node::Create("Sounds", &GetNode());
  // Reaches the source through musicSource, so it has to come after the source is made; otherwise
  // the stored volume would wait for the next change.
  ApplyMusicVolume();
  ApplySoundVolume();
}

void AudioManager::BeforeDestroy() {
  if (musicSource) musicSource->Stop();
  for (const Ref<AudioSource>& source : soundSources)
    if (source) source->Stop();
  soundSources.clear();
}

// --- What the player sets

float AudioManager::MusicVolume() { return Preferences::GetFloat(kMusicVolumeKey, 1); }
float AudioManager::SoundVolume() { return Preferences::GetFloat(kSoundVolumeKey, 1); }
bool AudioManager::MusicMuted() { return Preferences::GetInt(kMusicMutedKey) == 1; }
bool AudioManager::SoundMuted() { return Preferences::GetInt(kSoundMutedKey) == 1; }
float AudioManager::EffectiveMusicVolume() { return MusicMuted() ? 0 : MusicVolume(); }
float AudioManager::EffectiveSoundVolume() { return SoundMuted() ? 0 : SoundVolume(); }

void AudioManager::SetMusicVolume(float volume) {
  // Clamped before it is stored, so 1.4 is saved as 1 and -0.2 as 0. While muted, the new value is
  // saved but stays unheard, because the effective volume is 0.
  Preferences::SetFloat(kMusicVolumeKey, std::clamp(volume, 0.f, 1.f));
  ApplyMusicVolume();
}

void AudioManager::SetSoundVolume(float volume) {
  Preferences::SetFloat(kSoundVolumeKey, std::clamp(volume, 0.f, 1.f));
  ApplySoundVolume();
}

void AudioManager::SetMusicMuted(bool muted) {
  Preferences::SetInt(kMusicMutedKey, muted);
  ApplyMusicVolume();
}

void AudioManager::SetSoundMuted(bool muted) {
  Preferences::SetInt(kSoundMutedKey, muted);
  ApplySoundVolume();
}

void AudioManager::ApplyMusicVolume() {
  const AudioManager* manager = Instance();
  if (manager && manager->musicSource) manager->musicSource->SetVolume(EffectiveMusicVolume());
}

void AudioManager::ApplySoundVolume() {
  AudioManager* manager = Instance();
  if (!manager) return;
  const float volume = EffectiveSoundVolume();
  // Dropping the players that are gone lets the next loop use each one untested. Sound sources
  // keep their place in the pool and are tested instead.
  std::erase_if(manager->videoPlayers, [](const auto& player) { return !player; });
  for (const Ref<VideoPlayer>& player : manager->videoPlayers) player->SetVolume(volume);
  for (const Ref<AudioSource>& source : manager->soundSources)
    if (source) source->SetVolume(volume);
}

void AudioManager::RegisterVideoPlayer(VideoPlayer* player) {
  AudioManager* manager = Instance();
  if (!manager || !player) return;
  auto& players = manager->videoPlayers;
  // Takes out the player itself along with those that are gone, so registering it twice leaves one
  // entry.
  std::erase_if(players, [&](const auto& other) { return !other || other.Get() == player; });
  players.emplace_back(player);
  // The player may start before the next volume change, so it gets the present volume at once.
  player->SetVolume(EffectiveSoundVolume());
}

// --- Music

const AudioClip* AudioManager::GetBgm(BgmType type) {
  static constexpr ClipOf<BgmType> kMusic[] = {
      {BgmType::Title, &Clips::bgmTitle},
      {BgmType::Town, &Clips::bgmTown},
      {BgmType::Shop, &Clips::bgmShop},
      {BgmType::Warehouse, &Clips::bgmWarehouse},
      {BgmType::Library, &Clips::bgmLibrary},
      {BgmType::Bar, &Clips::bgmBar},
      {BgmType::Arena, &Clips::bgmArena},
      {BgmType::BattleArena, &Clips::bgmBattleArena},
      {BgmType::BattleLevelBoss, &Clips::bgmBattleLevelBoss},
      {BgmType::BattleRegionBoss, &Clips::bgmBattleRegionBoss},
      {BgmType::BattlePrologueBoss, &Clips::bgmBattlePrologueBoss},
      {BgmType::Mao, &Clips::bgmMao},
      {BgmType::Trial, &Clips::bgmTrial},
  };
  return Load(FindClip(kMusic, type));
}

const AudioClip* AudioManager::GetUIBgm(const std::string& uiName) {
  // Names must match exactly. Panels that share a clip don't restart it when one follows the
  // other: PnlBlessing and PnlTomb both give bgmChurch, which PlayMusic then leaves playing.
  static constexpr ClipOf<std::string_view> kMusic[] = {
      {"PnlShop", &Clips::bgmShop},
      {"PnlWarehouse", &Clips::bgmWarehouse},
      {"PnlLibrary", &Clips::bgmLibrary},
      {"PnlSummonHuman", &Clips::bgmBar},
      {"PnlAdventureRank", &Clips::bgmBar},
      {"PnlBounty", &Clips::bgmBar},
      {"PnlArena", &Clips::bgmArena},
      {"PnlActivitySlime", &Clips::bgmArena},
      {"PnlSlimeEnhance", &Clips::bgmArena},
      {"PnlSlimeReward", &Clips::bgmArena},
      {"PnlSlimeClonePicker", &Clips::bgmArena},
      {"PnlSlimeTrial", &Clips::bgmBattleArena},
      {"PnlSlimeShowdown", &Clips::bgmBattleArena},
      {"PnlBlessing", &Clips::bgmChurch},
      {"PnlTomb", &Clips::bgmChurch},
      {"PnlDonate", &Clips::bgmChurch},
      {"PnlLucky666", &Clips::bgmLucky666},
      {"PnlTrinket", &Clips::bgmBlacksmith},
      {"PnlSummonChaos", &Clips::bgmTemple},
      {"PnlShopChaos", &Clips::bgmTemple},
      {"PnlFusion", &Clips::bgmAltar},
      {"PnlRank", &Clips::bgmRank},
      {"PnlTrial", &Clips::bgmTrial},
  };
  return Load(FindClip(kMusic, uiName));
}

const AudioClip* AudioManager::GetNpcBgm(const std::string& dialogueId) {
  static constexpr ClipOf<std::string_view> kMusic[] = {
      {"Shop", &Clips::bgmShop},     {"Temple", &Clips::bgmTemple},       {"Blacksmith", &Clips::bgmBlacksmith},
      {"Church", &Clips::bgmChurch}, {"Tavern", &Clips::bgmBar},          {"Library", &Clips::bgmLibrary},
      {"Altar", &Clips::bgmAltar},   {"Warehouse", &Clips::bgmWarehouse},
  };
  return Load(FindClip(kMusic, dialogueId));
}

void AudioManager::PlayMusic(const AudioClip* clip) {
  if (!clip) return StopMusic();
  const AudioManager* manager = Instance();
  // GetCurrentMusic is null for a stopped source, so the same clip is skipped while it plays but
  // does start again after StopMusic.
  if (!manager || !manager->musicSource || GetCurrentMusic() == clip) return;
  manager->musicSource->SetClip(clip);
  manager->musicSource->Play();
}

void AudioManager::StopMusic() {
  const AudioManager* manager = Instance();
  if (manager && manager->musicSource) manager->musicSource->Stop();
}

const AudioClip* AudioManager::GetCurrentMusic() {
  const AudioManager* manager = Instance();
  const AudioSource* source = manager ? manager->musicSource.Get() : nullptr;
  // A stopped source still holds its clip, so IsPlaying has to decide. ContinueMusic relies on
  // that clip staying set.
  return source && source->IsPlaying() ? source->Clip() : nullptr;
}

// --- The stack of what played before

AudioManager::BgmPush AudioManager::Push(const AudioClip* clip, bool forVideo) {
  // Counts up from 1, which leaves 0 to mean no entry and keeps an old id from matching a later
  // push.
  static BgmPush last = 0;
  AudioManager* manager = Instance();
  if (!manager) return 0;
  // The current music must be recorded before the next line replaces it. In silence that is null,
  // and popping a panel's entry then brings the silence back.
  manager->uiBgmStack.push_back({++last, GetCurrentMusic(), forVideo});
  // A null clip stops the music, which is how a video gets its silence.
  PlayMusic(clip);
  return last;
}

AudioManager::BgmPush AudioManager::Newest(bool forVideo) {
  const AudioManager* manager = Existing();
  if (!manager) return 0;
  // The newest entry is at the back, so the search runs from there. Panels and videos share the
  // stack: with panel 4 below video 5, Newest(false) gives 4 and Newest(true) gives 5.
  const auto newestFirst = std::views::reverse(manager->uiBgmStack);
  const auto found = std::ranges::find(newestFirst, forVideo, &Pushed::forVideo);
  return found == newestFirst.end() ? 0 : found->push;
}

void AudioManager::Pop(BgmPush push) {
  AudioManager* manager = IsGameQuitting() ? nullptr : Existing();
  if (!manager) return;
  auto& stack = manager->uiBgmStack;
  const auto found = std::ranges::find(stack, push, &Pushed::push);
  // An id that was popped before, was removed by PlaySceneMusic or is 0 ends here, and so doesn't
  // use up a suppressed pop.
  if (found == stack.end()) return;
  // Copied, because erase ends the life of the entry. The iterator that erase returns points at
  // the entry that stood above it.
  const Pushed popped = *found;
  const auto above = stack.erase(found);
  // Only panel entries use up a suppressed pop, even one from the middle of the stack that would
  // have played nothing anyway.
  const bool suppressed = !popped.forVideo && manager->suppressPopCount > 0;
  if (suppressed) --manager->suppressPopCount;
  // Only the top entry changes what is heard; a lower one hands its `before` to the entry above.
  // Say the town music plays, a shop panel pushes (before = town) and a bar panel pushes (before =
  // shop). Closing the shop first sets the bar's `before` to town, and closing the bar then plays
  // town.
  if (above != stack.end())
    above->before = popped.before;
  else if (popped.forVideo)
    ContinueMusic(popped.before);
  else if (!suppressed)
    PlayMusic(popped.before);
}

// A fight has a skill's film every few seconds: its music would never get beyond its opening.
void AudioManager::ContinueMusic(const AudioClip* clip) {
  if (!clip) return;  // a video that began in silence stops nothing
  // Needs no test of the manager, as Pop is the only caller and has already found it.
  AudioSource* source = Existing()->musicSource.Get();
  // The clip still being set shows that no other music took the source during the video. In other
  // cases PlayMusic starts the clip from its beginning, or leaves it alone if it is already
  // playing.
  if (source && source->Clip() == clip && !source->IsPlaying()) return source->Continue();
  PlayMusic(clip);
}

AudioManager::BgmPush AudioManager::PushUIBgm(const AudioClip* clip) { return Push(clip, false); }
void AudioManager::PopUIBgm(BgmPush push) { Pop(push); }
void AudioManager::PopUIBgm() { Pop(Newest(false)); }

AudioManager::BgmPush AudioManager::StopMusicForVideo() { return Push(nullptr, true); }
void AudioManager::RestoreMusicAfterVideo(BgmPush push) { Pop(push); }
void AudioManager::RestoreMusicAfterVideo() { Pop(Newest(true)); }

void AudioManager::SuppressNextPop(int count) {
  // Calls add up, and only panel pops use the count. Pass the number of panels that will really
  // close, since a remainder carries over to later ones.
  if (AudioManager* manager = Instance()) manager->suppressPopCount += count;
}

void AudioManager::PlaySceneMusic(const AudioClip* clip) {
  AudioManager* manager = Instance();
  if (!manager) return;
  // The entries of videos still running are dropped, so their later pops find nothing and can't
  // bring back the old scene's music. Panel entries stay, but all get the new clip as their
  // `before`, so closing them in any order ends with it.
  std::erase_if(manager->uiBgmStack, std::mem_fn(&Pushed::forVideo));
  for (Pushed& pushed : manager->uiBgmStack) pushed.before = clip;
  PlayMusic(clip);
}

// --- Sounds

AudioSource* AudioManager::TakeSource() {
  // Takes a source that has fallen silent, so a new sound doesn't cut off one still playing. The
  // pool grows to the largest number of sounds that overlapped.
  const auto isFree = [](const Ref<AudioSource>& source) { return source && !source->IsPlaying(); };
  auto found = std::find_if(soundSources.begin(), soundSources.end(), isFree);
  // insert returns the place of the new source, which keeps `found` valid when the vector has to
  // move its contents.
  if (found == soundSources.end()) found = soundSources.insert(found, soundPlayer->Add<AudioSource>());
  AudioSource* source = found->Get();
  // A source made just now hasn't been given the player's volume yet.
  source->SetVolume(EffectiveSoundVolume());
  return source;
}

void AudioManager::PlaySound(const AudioClip* clip) {
  if (!clip || Skill::TestModeSynchronous) return;
  AudioManager* manager = Instance();
  if (!manager) return;
  // try_emplace adds the current frame for a new clip and leaves an old entry alone. Without
  // `first`, a clip's very first play would look like a repeat within this frame.
  const auto [last, first] = manager->lastPlayFrame.try_emplace(clip, Time::Frame());
  // exchange stores the current frame and returns the earlier one. A clip last requested in frame
  // 100 and again in 103 gets 100 back and plays; another request in 103 gets 103 back and is
  // dropped.
  if (!first && std::exchange(last->second, Time::Frame()) == Time::Frame()) return;
  AudioSource* source = manager->TakeSource();
  source->SetClip(clip);
  source->Play();
}

void AudioManager::PlayClip(ClipField clip) {
  // Tested ahead of Load, so in this mode the clip record isn't even read.
  if (!Skill::TestModeSynchronous) PlaySound(Load(clip));
}

// The header declares these methods from the same list, so a new pair there needs no further code
// here, only the matching clip field.
#define SIXFOLD_SOUND(Name, name) \
  void AudioManager::Play##Name##Sound() { PlayClip(&Clips::name##Sound); }
SIXFOLD_PLAIN_SOUNDS(SIXFOLD_SOUND)
#undef SIXFOLD_SOUND

void AudioManager::PlayProgressSound() {
  constexpr double kLeastApart = 0.08;
  AudioManager* manager = Instance();
  // Requests that come too early are dropped and not queued. After a sound at 10.00 s, one at
  // 10.05 is silent and one at 10.09 plays.
  if (!manager || Time::RealNow() < manager->nextProgressSoundTime) return;
  manager->nextProgressSoundTime = Time::RealNow() + kLeastApart;
  PlayClip(&Clips::progressSound);
}

void AudioManager::PlayStarSound(bool isChaos) { PlayClip(isChaos ? &Clips::starChaosSound : &Clips::starHumanSound); }

void AudioManager::PlayHitSound(ElementType element, bool isCrit, const std::string& skillId) {
  static constexpr ClipOf<ElementType> kHits[] = {
      {ElementType::Fire, &Clips::hitSoundFire},   {ElementType::Ice, &Clips::hitSoundIce},
      {ElementType::Wood, &Clips::hitSoundWood},   {ElementType::Electric, &Clips::hitSoundElectric},
      {ElementType::Light, &Clips::hitSoundLight}, {ElementType::Dark, &Clips::hitSoundDark},
  };
  if (Skill::TestModeSynchronous) return;
  const bool heavy = Skill::IsHeavySkill(skillId);
  const AudioClip* clip = Load(heavy ? &Clips::hitSoundHeavy : FindClip(kHits, element));
  // An element without a row or without a clip falls back on the default sound. A heavy skill
  // ignores the element, and stays silent if its own clip is missing.
  PlaySound(clip || heavy ? clip : Load(&Clips::hitSoundDefault));
  // Sounds on top of the hit. It is a different clip, so the limit of one start a frame doesn't
  // drop it.
  if (isCrit) PlayClip(&Clips::critHitSound);
}

void AudioManager::PlayAllyHurtSound(Gender gender) {
  // None makes no sound. Of the other values, Male has its own clip and the rest get the female
  // one.
  if (gender == Gender::None) return;
  PlayClip(gender == Gender::Male ? &Clips::allyHurtSoundMale : &Clips::allyHurtSoundFemale);
}

void AudioManager::PlayAllyDeathSound(Gender gender) {
  if (gender == Gender::None) return;
  PlayClip(gender == Gender::Male ? &Clips::allyDieSoundMale : &Clips::allyDieSoundFemale);
}

void AudioManager::PlayStatusSound(BuffId buffId) {
  // Statuses that share a clip are heard once if they arrive in the same frame: HuntMark and
  // PreyMark together start tauntApplySound a single time.
  static constexpr ClipOf<BuffId> kStatuses[] = {
      {BuffId::Taunt, &Clips::tauntApplySound},
      {BuffId::HuntMark, &Clips::tauntApplySound},
      {BuffId::PreyMark, &Clips::tauntApplySound},
      {BuffId::SpellbreakerMark, &Clips::tauntApplySound},
      {BuffId::AddShield, &Clips::shieldApplySound},
      {BuffId::DamageBlock, &Clips::shieldApplySound},
      {BuffId::FireStatus, &Clips::fireApplySound},
      {BuffId::IceStatus, &Clips::iceApplySound},
      {BuffId::ElectricStatus, &Clips::electricApplySound},
      {BuffId::Regeneration, &Clips::regenApplySound},
      {BuffId::SpRegen, &Clips::regenApplySound},
      {BuffId::TreeRegeneration, &Clips::regenApplySound},
      {BuffId::LifeBloom, &Clips::regenApplySound},
      {BuffId::Shatter, &Clips::shatterApplySound},
      {BuffId::SnakeVenom, &Clips::poisonApplySound},
      {BuffId::Poison, &Clips::poisonApplySound},
      {BuffId::RedVenom, &Clips::poisonApplySound},
      {BuffId::Strangle, &Clips::bindApplySound},
      {BuffId::Bleed, &Clips::bindApplySound},
      {BuffId::SuffocateBind, &Clips::bindApplySound},
      {BuffId::Garrote, &Clips::bindApplySound},
      {BuffId::Laceration, &Clips::bindApplySound},
      {BuffId::DeathGrip, &Clips::bindApplySound},
      {BuffId::Stun, &Clips::stunApplySound},
      {BuffId::Sleep, &Clips::sleepApplySound},
      {BuffId::Stealth, &Clips::stealthApplySound},
      {BuffId::Burrow, &Clips::stealthApplySound},
      {BuffId::Paralysis, &Clips::paralysisApplySound},
  };
  // The general buff or debuff sound is for statuses without a row. A row whose clip can't be
  // loaded stays silent.
  if (const ClipField clip = FindClip(kStatuses, buffId)) return PlayClip(clip);
  PlayClip(Buff::IsDebuffId(buffId) ? &Clips::debuffSound : &Clips::buffSound);
}

void AudioManager::PlayItemUseSound(ItemEffectType type) {
  static constexpr ClipOf<ItemEffectType> kUses[] = {
      {ItemEffectType::HealHp, &Clips::itemHealSound},         {ItemEffectType::Revive, &Clips::itemReviveSound},
      {ItemEffectType::RestoreSp, &Clips::itemRestoreSpSound}, {ItemEffectType::Torch, &Clips::itemTorchSound},
      {ItemEffectType::RevealMap, &Clips::itemRevealMapSound},
  };
  // A type without a row gives a null field, which ends as silence.
  PlayClip(FindClip(kUses, type));
}

void AudioManager::PlayLucky666StateSound(int state) {
  static constexpr ClipOf<int> kStates[] = {
      {-3, &Clips::lucky666StateMinus3Sound}, {-2, &Clips::lucky666StateMinus2Sound},
      {-1, &Clips::lucky666StateMinus1Sound}, {0, &Clips::lucky666State0Sound},
      {1, &Clips::lucky666State1Sound},       {2, &Clips::lucky666State2Sound},
      {3, &Clips::lucky666State3Sound},       {4, &Clips::lucky666StateStopSound},
  };
  const ClipField clip = FindClip(kStates, state);
  // Unlike an item type without a row, an unknown state such as 5 or -4 is logged as an error.
  if (!clip) return Log::Error(Format("幸运666背景状态无对应音效：{0}", state));
  PlayClip(clip);
}

// --- Sounds that can be stopped

void AudioManager::PlayKept(ClipField clip, SourceField source) {
  const AudioClip* played = Load(clip);
  AudioManager* manager = Instance();
  if (!played || !manager || Skill::TestModeSynchronous) return;
  // Doesn't go through PlaySound, because the source has to be remembered for the stop. The limit
  // of one start a frame therefore doesn't apply.
  AudioSource* taken = manager->TakeSource();
  // The field holds one source, and a new start replaces it without stopping the earlier sound.
  // PlayLucky666ScrollingSound stops first for that reason.
  manager->*source = taken;
  taken->SetClip(played);
  taken->Play();
}

// Its source may play something else by now.
void AudioManager::StopKept(ClipField clip, SourceField source) {
  AudioManager* manager = Instance();
  if (!manager) return;
  // Emptied whatever the source plays now, so a second stop finds nothing to do.
  const Ref<AudioSource> kept = std::exchange(manager->*source, {});
  if (kept && kept->Clip() == Load(clip)) kept->Stop();
}

void AudioManager::PlayCatchLoopSound() { PlayKept(&Clips::catchLoopSound, &AudioManager::catchLoopSource); }
void AudioManager::StopCatchLoopSound() { StopKept(&Clips::catchLoopSound, &AudioManager::catchLoopSource); }
void AudioManager::PlayChargingSound() { PlayKept(&Clips::chargingSound, &AudioManager::chargingSource); }
void AudioManager::StopChargingSound() { StopKept(&Clips::chargingSound, &AudioManager::chargingSource); }

void AudioManager::PlayLucky666ScrollingSound() {
  StopLucky666ScrollingSound();
  PlayKept(&Clips::lucky666ScrollingSound, &AudioManager::lucky666ScrollingSource);
}
void AudioManager::StopLucky666ScrollingSound() {
  StopKept(&Clips::lucky666ScrollingSound, &AudioManager::lucky666ScrollingSource);
}

}  // namespace sixfold
