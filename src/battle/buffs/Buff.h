// The base of all lasting effects on a fighter: attribute changes, shields, damage over time, marks, wards,
// transformations and statuses.
//
// A buff is created from its record and a parameter text, played, kept by its owner's BuffController, updated at the
// start of each round and finally disposed. A buff may remove itself in any call, so callers hold a Shared<Buff>.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "battle/Character.h"
#include "battle/buffs/HeldModifiers.h"
#include "data/configs/BuffConfig.h"

namespace sixfold {

class Buff : public Object {
 public:
  static constexpr int kInstant = 0;     // as a duration: plays once and is not kept
  static constexpr int kPermanent = -1;  // never counted down

  static bool IsDebuffId(BuffId id) { return kDebuffIds.Contains(id); }
  static bool IsDotId(BuffId id) { return kDotIds.Contains(id); }
  // Only for BuffController. Returns null if the id has no record or class, and for an instant buff, which has already
  // played.
  static Shared<Buff> Create(BuffId id, Character* owner, Character* source, int duration, std::string_view param);

  BuffId GetBuffId() const { return config->BuffId; }
  const std::string& Name() const { return config->Name; }
  const SpriteRef& Icon() const { return config->Icon; }
  bool Once() const { return config->Once; }  // plays when applied and refreshed, not again each round
  int Duration() const { return duration; }   // in rounds, as last given
  int Remaining() const { return remaining; }
  const std::string& ParamStr() const { return paramStr; }
  Character* Owner() const { return owner.Get(); }
  Character* Source() const { return source.Get(); }  // null if the battle itself granted it, or the source has left
  const CharacterData* SourceData() const { return sourceData.get(); }  // stays when the source leaves
  bool IsDebuff() const { return IsDebuffId(GetBuffId()); }
  bool Disposed() const { return disposed; }

  virtual std::string_view TipText() const { return config->TipText; }
  virtual int StackCount() const { return 0; }         // shown on its icon
  virtual bool BlocksAction() const { return false; }  // the owner loses actions
  virtual bool ConsumeAction() { return false; }       // true if this buff used up the owner's action
  virtual bool BlocksBuff(BuffId incoming) {           // true: the owner is immune this time
    (void)incoming;
    return false;
  }
  // Whether a new application refreshes this buff instead of adding another. Some kinds keep one buff per source.
  virtual bool IsSameBuff(BuffId id, const Character* from) const;
  virtual bool IsVoid() const { return false; }  // has lost its meaning: a new application takes its place

  void Play() { PlayBuff(Owner()); }
  void Refresh(int newDuration, std::string_view param);
  bool Reapply(int newDuration, std::string_view param);  // false: the buff declined, nothing has changed
  virtual bool UpdateBuff();                              // once a round; true: it has ended
  void Dispose();                                         // only for BuffController, after taking it off the list

  // Compares fighters by uid, so a recreated fighter still matches. Null matches only null.
  bool IsSameSource(const Character* other) const;

  // Caps damage over time, given as a share of maximum HP, for the bosses that have a fixed HP pool.
  static int CapDotDamageForFixedHpPool(const Character* target, const CharacterData* source, int damage,
                                        float hpPercent);

  void PlacePersistentEffect();  // after the owner has changed places

 protected:
  explicit Buff(ModifierSource from = ModifierSource::Buff) : held(from) {}

  virtual void SetParam(std::string_view param) { (void)param; }  // parses it; ParamStr() keeps the text
  virtual void OnRefresh() { Play(); }
  virtual bool ShouldReplace(int newDuration, std::string_view newParam);
  virtual void PlayBuff(Character* owner) { (void)owner; }
  virtual void OnDispose() {}

  // Null if the fighter is gone or dead.
  Character* LivingOwner() const { return Living(owner); }
  Character* LivingSource() const { return Living(source); }

  // Subscribes to an event until the buff ends. Repeated calls subscribe only once.
  template <class B>
  void Listen(const EventType* event, void (B::*handler)(const EventParam&)) {
    if (StartsToHear(event)) EventManager::AddListener(event, EventListener(static_cast<B*>(this), handler));
  }
  void PlayAnew();                                 // undoes its changes, then plays again
  bool IsOwnersTurn(const EventParam& uid) const;  // false if the owner is dead
  void ChangeElement(ElementType element);         // changes the owner's element until the buff ends
  // Deals at least 1 damage to the owner, without an attacker, and returns the damage. `hpPercent` is its share of
  // maximum HP, by which some bosses cap it.
  int Drain(float hp, float hpPercent);
  // For marks and binds: takes this source's buffs of the same kind off all other fighters.
  void KeepOnePerSource();
  void AttachPersistentEffect(const std::string& effectName);  // on the owner, until the buff ends

  HeldModifiers held;  // its modifiers on the owner, removed when it ends

 private:
  static const BuffIdSet kDebuffIds, kDotIds, kPerSourceIds, kFirstStaysIds;
  static Character* Living(const Ref<Character>& who) {
    Character* there = who.Get();
    return there && there->IsAlive() ? there : nullptr;
  }
  void Take(int newDuration, std::string_view param);
  bool StartsToHear(const EventType* event);
  void GiveBackElement();
  void End();  // unsubscribes and cleans up; does not call OnDispose

  const BuffConfig* config = nullptr;
  int duration = 0, remaining = 0;
  std::string paramStr;
  Ref<Character> owner, source;
  std::shared_ptr<CharacterData> sourceData;
  Ref<Node> persistentEffect;
  std::vector<const EventType*> heard;
  struct {
    int64_t Order = 0;  // sequence number among element changes; 0: no change
    ElementType Before = {};
  } elementChange;
  bool isPassive = false;  // from its owner's passive skills, gems or trinket
  bool disposed = false;
};

}  // namespace sixfold
