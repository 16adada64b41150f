// The enumerations that records, saves and several folders share. Saves store their numbers, so only append.
#pragma once
#include "engine/core/Enum.h"

namespace sixfold {

// --- Elements and characters
SIXFOLD_ENUM(ElementType, None, Fire, Ice, Wood, Electric, Light, Dark, Reality)
SIXFOLD_ENUM(ElementRelation, Normal, Strong, Weak, Same)  // of an attacking element to its target's
SIXFOLD_ENUM(Race, Human, Monster, Chaos)
SIXFOLD_ENUM(Gender, None, Male, Female)
SIXFOLD_ENUM(CoreType, CrimsonEye, HardShell, LightFeather, None)  // None is last, so that the cores are 0 to 2
SIXFOLD_ENUM(BattleRow, Front, Back)

SIXFOLD_ENUM(AttributeKey, Hp, MaxHp, Sp, MaxSp, Shield, Strength, Intelligence, Constitution, Tenacity, Agility, Luck,
             Defense, Speed, Crit, PhysicalAttack, MagicAttack, CritDamage, DamageBonus, DamageReduction)
SIXFOLD_ENUM(ModifierSource, Level, Equipment, Crystal, Buff, Status, Assist, Devour, Blessing, Trinket)

// The primary attributes, in the order used by every table, save and screen.
inline constexpr AttributeKey kPrimaryKeys[] = {AttributeKey::Strength,     AttributeKey::Intelligence,
                                                AttributeKey::Constitution, AttributeKey::Tenacity,
                                                AttributeKey::Agility,      AttributeKey::Luck};

// --- Skills and buffs
SIXFOLD_ENUM(SkillTargetType, Self, Melee, Ranged, AllySingle, AnySingle, EnemyFront, EnemyRow, EnemyAll, AllyAll, All,
             AllyOtherSingle)
SIXFOLD_ENUM(SkillIntent, Attack, Buff, Debuff, Heal, Pass)
SIXFOLD_ENUM(SkillType, Physical, Magic, Buff, Debuff, Passive, Other)
SIXFOLD_ENUM(AssistEffectType, Modifier, ElementBonus, Buff, RoundShield, SacrificeBuff, SacrificeSp, RandomElementOnce,
             RoundHealLowestFront, FollowFrontElement)
SIXFOLD_ENUM(SkillActionType, Pass, CauseDamage, AddBuff, PlayEffect, OverrideAttribute, AddBuffToSelf, Summon,
             ApplyStatus, ChargeSp, CastSkill, CauseDamageByChance, Heal, Revive, ChargeSpTargets, FireBurst,
             PlayRangeEffect, CauseDamageLifesteal, AddBuffNoShield, AddBuffByChance, NightKin, AddShieldByAttribute,
             AddBuffExcludeElement, ApplyStatusStacks, AddBuffToSelfAtNight, AddShieldToSelfByAttribute, SpiderDetonate,
             CauseDamageIfMaxHpHigher, HealByTarget, RemoveBuff, CauseDamageByHpTimes, CastSkillRandomTarget,
             CauseDamageChainOnKill, HealAllies, CauseDamageScaledByLevel, CauseDamageCritIfBuff, ApplyStatusToEnemies,
             ReviveAllies, CauseDamageOrHeal, DrainSp, DispelRandomDebuff, HealSelfOverflowShield, SelfSacrifice,
             CauseDamageBySacrifice, AddBuffByElement, CauseDamageBonusIfBuff, SacrificeHpForSp, CauseDamageNoCrit,
             PlaySound, CauseDamageOwnerElement, TransferSp, GrantExtraActionOnce, CauseDamageRandomElement)
SIXFOLD_ENUM(BuffId, ContinuousDamage, Taunt, AddDefense, AddSpeed, AddShield, FireStatus, IceStatus, ElectricStatus,
             WoodStatus, AddAttack, ReduceAttack, AddCrit, ReduceDefense, SkillOverride, Regeneration, PhoenixFeather,
             AddDamageBonus, AddDamageReduction, AddCritDamage, SpRegen, DragonBreak, Shatter, NightEmpowered,
             ElementDamageUp, SnakeVenom, Strangle, ReduceSpeed, Bleed, BloodThirst, Stun, ReduceMagicAttack,
             CounterStance, Seed, HuntMark, MoonEclipse, Poison, Sleep, OnHitApplyBuff, OnHitLifesteal, OnHitHealSelf,
             HardSkin, RedVenom, SnakeCommand, SnakeKinEmpower, SpiderKinEmpower, BirdKingSovereign, GaleBlessing,
             AncientAura, ElementTransform, TreeRegeneration, StunImmunity, Devour, SpeedToDefense, AddMagicAttack,
             Suffocate, SuffocateBind, Garrote, SerpentTransform, WealthPursuit, GoldFortune, BearTransform,
             WeaponEnchant, FrostFlamePower, DamageBlock, DarkPleasure, AddMaxHp, Stealth, ThunderCharge, IceScale,
             DeathWard, DemonTransform, DebuffWard, WoodAffinity, SmoothSkin, ForestWill, LifeBloom, Laceration, Burrow,
             Paralysis, Charged, FeignDeathWatch, FeignDeath, DeathGrip, DeathHarvest, PreyMark, ArenaEmpowered,
             RegionEmpowered, AddLuck, SpellbreakerMark, RallyEmpowered, DemonMark, ThunderField, ActCute, ChargeUp,
             FoodStash, ReviveWard, DamageReflect, EarringRelease)

// --- Rewards, items and shops
SIXFOLD_ENUM(LootType, Gold, Item, SoulGem, BossCore, SoulGemKind, Crystal, ChaosCrystal, SweepTicket, IdleTicket,
             SoulGemGroup, Character, ChaosShadow, DemonBlood, ChaosEssence, EssenceRefundStone, SlimePoints, Skill,
             Skin, Trinket)
SIXFOLD_ENUM(ItemEffectType, HealHp, Revive, RestoreSp, Torch, RevealMap)
SIXFOLD_ENUM(TrinketEffectType, FirstRoundDamage, ShieldedReduction, CritLifesteal, BattleStartTauntShield, GoldBonus,
             ShatterOnHit, HealReturn, SpeedAppendHit, FirstRoundLuck, MarkOnMagicHit, SlimeTeamPrimaryStats)
SIXFOLD_ENUM(ChaosGoodsType, SweepTicket, Item, Crystal, BossCore, IdleTicket)
SIXFOLD_ENUM(SoulGemRarity, White, Green, Blue, Purple, Gold, Orange, Red)
SIXFOLD_ENUM(SoulGemAffixType, HpFlat, HpPercent, DefenseFlat, DefensePercent, SpeedFlat, SpeedPercent,
             PhysicalAttackFlat, PhysicalAttackPercent, MagicAttackFlat, MagicAttackPercent, CritRate, CritDamage,
             DamageBonus, DamageReduction, ElementNone, ElementFire, ElementIce, ElementElectric, ElementWood,
             ElementLight, ElementDark, Strength, Intelligence, Constitution, Tenacity, Agility, Luck, StrengthPercent,
             IntelligencePercent, ConstitutionPercent, TenacityPercent, AgilityPercent, LuckPercent)

// --- Exploration
SIXFOLD_ENUM(ExploreTileType, Empty, Road, Enemy, Boss, Reward, Effect, Obstacle, Altar, Event)
SIXFOLD_ENUM(ExploreEffectType, None, FullPartySp, FullPartyHp, FullPartyHpSp, SlimeReviveSpring)
SIXFOLD_ENUM(FormationKey, Explore, ArenaHuman, ArenaMonster, ArenaChaos, MonsterTrial)

// --- Challenges, activities and the church
SIXFOLD_ENUM(ArenaType, Human, Monster, Tower, Chaos)
SIXFOLD_ENUM(BountyTaskType, Hunt, Collect, Challenge)
SIXFOLD_ENUM(BountyDifficulty, Low, Mid, High)
SIXFOLD_ENUM(BountyCollectType, Item, BossCore, SoulGem)
SIXFOLD_ENUM(BountyRewardType, Gold, Crystal, Special)
SIXFOLD_ENUM(ActivityPhase, NotStarted, Active, Redeem, Closed)
SIXFOLD_ENUM(BlessingType, Warrior, Sage, Fire, Ice, Electric, Wood, Light, Dark, Speed)
SIXFOLD_ENUM(Lucky666ProbabilityKind, Clover, SmallGold, LargeGold, RandomPack, Crystal, ChaosCrystal, SixJackpot)
SIXFOLD_ENUM(Lucky666RewardType, None, CloverBoost, Gold, Crystal, ChaosCrystal, SixJackpot, RandomPack)
SIXFOLD_ENUM(Lucky666PackKind, SweepTicket, IdleTicket, WarehouseItem, BossCore)

// --- Screens, dialogue, guide and library
SIXFOLD_ENUM(CanvasEnum, Main, Normal, Top)
SIXFOLD_ENUM(DialogueMode, Center, Left, Right)
SIXFOLD_ENUM(DialogueActionType, None, CloseDialogue, OpenShop, OpenWarehouse, MarkTutorialDone, OpenTomb, OpenFusion,
             OpenRank, OpenTrinket, OpenBlessing, OpenDonate, OpenSummonChaos, OpenSummonHuman, OpenShopChaos,
             OpenAdventureRank, OpenBounty, OpenLibrary, DailyQuote, OpenCodex, OpenLucky666)
SIXFOLD_ENUM(DialogueEffectType, None, Shake, Flash, WhiteOut, Sound)
SIXFOLD_ENUM(GuideEventType, EnterScene, PanelOpened, EnterLevel, FusionModeOpened, ExploreStep, BattleAllyInput,
             PanelClosed, SoulGemModeOpened, TrinketModeOpened, SummonFlowFinished, SlimeAdventureFormationOpened)
SIXFOLD_ENUM(GuideConditionType, None, CurrentScene, CurrentLevel, PanelIsOpen, GuideCompleted, EventParamEquals,
             BattleHasEnemy, IsBossBattle, HasSoulGem, SlimeAdventureFormationInactive, IsSlimeAdventureBattle)
SIXFOLD_ENUM(GuideStepType, Dialogue, ClickTarget, GuideBubble, Knowledge, ItemGain)
SIXFOLD_ENUM(KnowledgeCategory, Explore, Battle, Growth, Town)
SIXFOLD_ENUM(CrystalChoice, None, Light, Dark)  // made in the prologue

}  // namespace sixfold
