// Gives a record a state that play reaches only after a long time, through its save:
//   EditSaved(DataManager::GetSlimeAdventureData(), [](auto& save) { save.hasDoneFirstEntry = true; });
#pragma once

namespace sixfold {

template <class Record, class Change>
void EditSaved(Record& record, Change change) {
  auto save = record.ToSnapshot();
  change(save);
  record.LoadSnapshot(save);
}

}  // namespace sixfold
