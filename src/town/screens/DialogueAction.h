// What a dialogue's choices and end actions do. Nearly all open a feature's panel over the venue's backdrop.
#pragma once
#include <memory>
#include <string>

#include "data/Enums.h"
#include "engine/core/Object.h"

namespace sixfold {

class PnlDialogue;

class DialogueAction {
 public:
  // Starts the action and returns at once. Types without an action do nothing.
  static void Run(DialogueActionType type, std::string param, Ref<PnlDialogue> dialogue);
  static std::unique_ptr<DialogueAction> Create(DialogueActionType type);  // null for a type without an action
  void Execute(std::string param, Ref<PnlDialogue> dialogue);
  virtual ~DialogueAction() = default;

 protected:
  // The object is deleted when this returns: tasks that it starts must not refer to it.
  virtual void OnExecute() = 0;

  std::string param;
  Ref<PnlDialogue> dialogue;  // may be null
};

}  // namespace sixfold
