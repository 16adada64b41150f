// Audits the player's possessions after each touch: no balance is negative, and no character or gem is doubled, lost,
// gained where nothing gives one, or used by something that doesn't exist.
#pragma once
#include <string>
#include <unordered_map>
#include <unordered_set>

namespace sixfold {

class Ledger {
 public:
  std::string Audit();  // what is wrong, or ""

 private:
  // Things of one kind, from audit to audit.
  struct Stock {
    using Owned = std::unordered_map<std::string, bool>;  // by uid: whether it may not be spent
    std::string Update(Owned now, bool maySpend, bool mayGain);
    Owned owned;
    std::unordered_set<std::string> spent;
    bool mightSpend = false, mightGain = true;  // at the last audit
  };
  std::string AuditCharacters();
  std::string AuditGems();
  std::string AuditParty() const;

  Stock characters, gems;
};

}  // namespace sixfold
