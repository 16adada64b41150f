// What lasts on a fighter: changed attributes, shields, damage over time, marks, wards, transformations, statuses.
//
// A buff is made from its kind's record and a parameter text, plays, sits in its owner's controller, is updated at the
// start of each round and disposed in the end. Whoever calls a buff holds it (Shared<Buff>): it may remove itself.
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
  static constexpr int kInstant = 0;     // a duration: played once, never listed
  static constexpr int kPermanent = -1;  // never counted down

  static bool IsDebuffId(BuffId id) { return kDebuffIds.Contains(id); }
  static bool IsDotId(BuffId id) { return kDotIds.Contains(id); }
  // Only for BuffController. None without a record or a class, and for an instant buff, which has played by then.
  static Shared<Buff> Create(BuffId id, Character* owner, Character* source, int duration, std::string_view param);

  BuffId GetBuffId() const { return config->BuffId; }
  const std::string& Name() const { return config->Name; }
  const SpriteRef& Icon() const { return config->Icon; }
  bool Once() const { return config->Once; }  // plays when applied and refreshed, not again each round
  int Duration() const { return duration; }   // in rounds, as last given
  int Remaining() const { return remaining; }
  const std::string& ParamStr() const { return paramStr; }
  Character* Owner() const { return owner.Get(); }
  Character* Source() const { return source.Get(); }  // none for what the battle itself grants
  bool IsDebuff() const { return IsDebuffId(GetBuffId()); }
  bool Disposed() const { return disposed; }

  virtual std::string_view TipText() const { return config->TipText; }
  virtual int StackCount() const { return 0; }         // shown on its icon
  virtual bool BlocksAction() const { return false; }  // the owner loses actions
  virtual bool ConsumeAction() { return false; }       // of a blocking buff: true when it took this one
  virtual bool BlocksBuff(BuffId incoming) {           // true: the owner is immune this time
    (void)incoming;
    return false;
  }
  // Whether an application renews this buff instead of adding another. Of some kinds each source gives one of its own.
  virtual bool IsSameBuff(BuffId id, const Character* from) const;

  void Play() { PlayBuff(Owner()); }
  void Refresh(int newDuration, std::string_view param);
  bool Reapply(int newDuration, std::string_view param);  // false: the buff declined, nothing has changed
  virtual bool UpdateBuff();                              // once a round; true: it has ended
  void Dispose();                                         // only for BuffController, after taking it off the list

  // A missing source is the same as a missing one only; a rebuilt fighter is the same as before.
  bool IsSameSource(const Character* other) const;

  // What a tick of that share of maximum HP may take from the bosses that have a fixed pool of HP.
  static int CapDotDamageForFixedHpPool(const Character* target, const Character* source, int damage, float hpPercent);

 protected:
  explicit Buff(ModifierSource from = ModifierSource::Buff) : held(from) {}

  virtual void SetParam(std::string_view param) { (void)param; }  // reads it; ParamStr() keeps it
  virtual void OnRefresh() { Play(); }
  virtual bool ShouldReplace(int newDuration, std::string_view newParam);
  virtual void PlayBuff(Character* owner) { (void)owner; }
  virtual void OnDispose() {}

  // None unless it is there and lives.
  Character* LivingOwner() const { return Living(owner); }
  Character* LivingSource() const { return Living(source); }

  // Hears an event for as long as the buff lasts, once however often it is asked.
  template <class B>
  void Listen(const EventType* event, void (B::*handler)(const EventParam&)) {
    if (StartsToHear(event)) EventManager::AddListener(event, EventListener(static_cast<B*>(this), handler));
  }
  void PlayAnew();                                 // takes off first what it has changed
  bool IsOwnersTurn(const EventParam& uid) const;  // of a living owner
  void ChangeElement(ElementType element);         // the owner's, once, until the buff ends
  // Takes HP from the owner in nobody's name, 1 at least, and returns the damage. Some bosses limit it by its share of
  // their maximum.
  int Drain(float hp, float hpPercent);
  // For marks and binds: takes this source's buffs of the same kind off all other fighters.
  void KeepOnePerSource();
  void AttachPersistentEffect(const std::string& effectName);  // on the owner, until the buff ends

  HeldModifiers held;  // what it has put on its owner: taken off when it ends

 private:
  static const BuffIdSet kDebuffIds, kDotIds, kPerSourceIds, kFirstStaysIds;
  static Character* Living(const Ref<Character>& who) {
    Character* there = who.Get();
    return there && there->IsAlive() ? there : nullptr;
  }
  void Take(int newDuration, std::string_view param);
  bool StartsToHear(const EventType* event);
  void GiveBackElement();
  void End();  // with or without OnDispose: nothing reaches it any more

  const BuffConfig* config = nullptr;
  int duration = 0, remaining = 0;
  std::string paramStr;
  Ref<Character> owner, source;
  Ref<Node> persistentEffect;
  std::vector<const EventType*> heard;
  struct {
    int64_t Order = 0;  // among all such changes; 0: none
    ElementType Before = {};
  } elementChange;
  bool disposed = false;
};

}  // namespace sixfold
