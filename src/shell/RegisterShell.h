#pragma once

namespace sixfold {

void RegisterShellClasses();  // what templates and scenes may name

}  // namespace sixfold
