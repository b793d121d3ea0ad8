// The property page of a control, as a container's property frame shows it. Both controls' pages
// are this one class with their own description.
#pragma once

#include <span>

#include "Reuse/Window/Form.h"
#include "platform/com/abi.h"

enum class TextId : std::uint32_t;

namespace ZRViewer {

// The item of that id shows the control's property of that name.
struct PageProperty {
  std::int32_t ItemId;
  const char16_t* Name;
};

struct PropertyPageClass {
  // The page skips objects that lack this interface.
  const IID& ControlInterface;
  TextId Title, Description;
  ZRReuse::FormItem (*MakeContent)();
  // Apply puts the properties in this order.
  std::span<const PageProperty> Properties;
};

// Makes the page for a class factory. With an outer object, the page becomes a part of that one,
// and only IUnknown may be asked for. The description must outlive the page.
HRESULT CreatePropertyPage(const PropertyPageClass& pageClass, IUnknown* outer, const IID& id,
                           void** result);

}  // namespace ZRViewer
