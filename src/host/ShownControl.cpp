#include "host/ShownControl.h"

#include <utility>

platform::ComPtr<ShownControl> ShownControl::Keep(IControlWindow& control) {
  const auto kept = platform::ComPtr<ShownControl>::Adopt(new ShownControl(control));
  if (const auto object = platform::QueryFor<IOleObject>(&control)) {
    object->SetClientSite(kept.get());
  }
  return kept;
}

// The control holds this object as its site, and either may end with the other.
void ShownControl::LetGo() {
  const platform::ComPtr<ShownControl> kept(this);
  const auto control = std::exchange(control_, nullptr);
  if (const auto object = platform::QueryFor<IOleObject>(control.get())) {
    object->SetClientSite(nullptr);
  }
}
