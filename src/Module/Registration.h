// How hosts learn of the engine's classes: entries in the user's registry of classes.
#pragma once

#include <span>

#include "Module/CreatableClass.h"

HRESULT RegisterClasses(std::span<const CreatableClass> classes);
HRESULT UnregisterClasses(std::span<const CreatableClass> classes);
