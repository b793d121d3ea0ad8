/*
 * Carries a control through loading, copying and saving without knowing what is special about its
 * kind. What the common property table doesn't recognise is kept as raw elements and written back
 * after the known properties.
 */
#include "define/Control/CZRRawControl.h"

#include "Reuse/Utility/CZRException.h"
#include "define/Control/NamedFrame.h"
#include "define/Template/PropertyTable.h"
#include "shells/IZRChart.h"

namespace ZRDefine {

namespace {

constexpr std::uint32_t kOtherFormat = 26096;

template <class I>
class RawControl : public CZRRawControl {
 public:
  using Interface = I;
  using CZRRawControl::CZRRawControl;
};

}  // namespace

// The type goes to the constructor only; the interface is IZRChart for each of them.
platform::ComPtr<CZRRawControl> CZRRawControl::Create(ZRControlType type, ControlOwner& owner) {
  return platform::MakeObject<RawControl<IZRChart>>(type, owner);
}

void CZRRawControl::SaveProperties(CRPropertyEncoderBase& writer) {
  // Tested before anything is written, so that a refusal leaves no half-written control behind.
  if (!elements_.CanWrite(writer)) throw ZRReuse::CZRException(kOtherFormat, {Name});
  PrepareToSave();
  Properties().Write(writer, *this);
  elements_.Write(writer);
  writer.End();
}

bool CZRRawControl::LoadProperties(CRPropertyDecoderBase& reader) {
  return reader.ReadElements([&] {
    const auto result = Properties().Read(reader, this);
    // Only unknown elements are kept raw; a known property that fails to read stays a failure.
    if (result != ReadResult::Unknown) return result;
    return elements_.Read(reader) ? ReadResult::Done : ReadResult::Failed;
  });
}

void CZRRawControl::AssignProperties(CZRObject& object) {
  CZRControl::AssignProperties(object);
  const auto* const other = dynamic_cast<CZRRawControl*>(&object);
  // Raw elements mean something only to their own kind.
  if (other && other->ControlType == ControlType) elements_ = other->elements_;
}

void CZRRawControl::DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) {
  DrawNamedFrame(device, content, *this);
}

}  // namespace ZRDefine
