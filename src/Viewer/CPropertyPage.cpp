/*
 * Implements a property page that edits integer properties of controls and can be part of an outer
 * COM object. SetObjects collects the controls, Activate builds the window, ShowValues fills the
 * form from the first control, and Apply writes the form's integers to all of them. A command in
 * the form makes the page dirty until a fill or Apply makes it clean again.
 */
#include "Viewer/CPropertyPage.h"

#include "Reuse/Messages/Language.h"
#include "Reuse/Window/FormItems.h"
#include "Reuse/Window/UserInterface.h"
#include "Viewer/NamedProperties.h"
#include "platform/com/control.h"
#include "platform/com/shell.h"

namespace ZRViewer {

namespace {

using platform::ComPtr, platform::Variant;
using platform::shell::Guard;

class CPropertyPage final : public IPropertyPage {
 public:
  // Without an outer object the inner unknown takes its place, so outer_ can be called either way.
  CPropertyPage(const PropertyPageClass& pageClass, IUnknown* outer)
      : class_(pageClass), outer_(outer ? *outer : inner_) {
    platform::LockModule();
  }
  ~CPropertyPage() { platform::UnlockModule(); }

  IUnknown& Inner() { return inner_; }

 private:
  // The inner unknown counts the page's own references. References to IPropertyPage count for the
  // outer object.
  struct InnerUnknown final : IUnknown {
    explicit InnerUnknown(CPropertyPage& owner) : page(owner) {}
    HRESULT QueryInterface(const IID& id, void** result) override {
      if (!result) return E_POINTER;
      IUnknown* found = nullptr;
      if (id == IUnknown::iid) found = this;
      // The ComPtr below counts through the page, so this reference goes to the outer object.
      if (id == IPropertyPage::iid) found = &page;
      *result = ComPtr(found).Detach();
      return found ? S_OK : E_NOINTERFACE;
    }
    std::uint32_t AddRef() override { return ++references; }
    std::uint32_t Release() override {
      // Copied because deleting the page destroys this member object and its count as well.
      const std::uint32_t left = --references;
      if (left == 0) delete &page;
      return left;
    }
    CPropertyPage& page;
    std::uint32_t references = 0;
  };

  struct PageForm final : ZRReuse::Form {
    explicit PageForm(CPropertyPage& owner) : page(owner) { Buttons.clear(); }
    void OnCommand(std::int32_t) override { page.SetDirty(true); }
    CPropertyPage& page;
  };

  HRESULT QueryInterface(const IID& id, void** result) override {
    return outer_.QueryInterface(id, result);
  }
  std::uint32_t AddRef() override { return outer_.AddRef(); }
  std::uint32_t Release() override { return outer_.Release(); }

  HRESULT SetPageSite(IPropertyPageSite* site) override {
    site_ = site;
    return S_OK;
  }

  HRESULT GetPageInfo(BSTR* title, BSTR* description) override {
    if (!title || !description) return E_POINTER;
    return Guard([&] {
      *title = platform::NewBstr(ZRReuse::GetLangString(class_.Title));
      *description = platform::NewBstr(ZRReuse::GetLangString(class_.Description));
      return S_OK;
    });
  }

  HRESULT SetObjects(std::uint32_t count, IUnknown** objects) override {
    if (count > 0 && !objects) return E_POINTER;
    return Guard([&] {
      controls_.clear();
      for (IUnknown* object : std::span(objects, count)) {
        void* control = nullptr;
        // Objects without the wanted interface are skipped. ControlInterface must derive from
        // IDispatch, since the void pointer is cast to that, and Adopt takes over the reference
        // that QueryInterface gave.
        if (!object || FAILED(object->QueryInterface(class_.ControlInterface, &control))) continue;
        controls_.push_back(ComPtr<IDispatch>::Adopt(static_cast<IDispatch*>(control)));
      }
      if (window_) ShowValues();
      return S_OK;
    });
  }

  HRESULT Activate(QWidget* parent, QWidget** window) override {
    if (window) *window = nullptr;
    if (window_ && window_->IsOpen()) return E_UNEXPECTED;
    return Guard([&] {
      // A window that has closed without Deactivate is still held here. It must go before the form
      // gets new content.
      window_.reset();
      form_.Content = class_.MakeContent();
      window_ = ZRReuse::UserInterfaceOfControls().EmbedForm(form_, parent);
      if (!window_) return E_FAIL;
      if (window) *window = window_->GetWidget();
      ShowValues();
      return S_OK;
    });
  }

  HRESULT Deactivate() override {
    window_.reset();
    return S_OK;
  }

  HRESULT IsPageDirty() override { return isDirty_ ? S_OK : S_FALSE; }

  // A control that refuses a value does not keep the other values from it.
  HRESULT Apply() override {
    if (!window_) return S_OK;
    // A put may lead the container to release the page or to call SetObjects, hence this reference
    // and the copy of the list below.
    const ComPtr<IPropertyPage> held(this);
    return Guard([&] {
      for (const ComPtr<IDispatch>& control : std::vector(controls_)) {
        for (const auto& [item, name] : class_.Properties) {
          const auto value = ZRReuse::forms::GetInteger(form_[item]);
          // An item that gives no integer leaves its property as it is.
          if (value) PutNamedProperty(*control, name, Variant(*value));
        }
      }
      SetDirty(false);
      return S_OK;
    });
  }

  void ShowValues() {
    if (controls_.empty()) return;
    for (const auto& [item, name] : class_.Properties) {
      Variant value;
      if (FAILED(GetNamedProperty(*controls_.front(), name, value))) continue;
      // A colour keeps its 32 bits.
      if (value.vt == VT_UI4 || SUCCEEDED(platform::VariantChangeType(value, value, VT_I4))) {
        // A VT_UI4 value of 0x80000005 enters the form as -2147483643, which has the same bits.
        ZRReuse::forms::SetInteger(form_[item], value.i4);
      }
    }
    window_->Update();
    // Comes last, so that commands raised by the filling do not count as edits.
    SetDirty(false);
  }

  void SetDirty(bool isDirty) {
    // The flag changes even without a site, and a site hears only of real changes.
    if (std::exchange(isDirty_, isDirty) == isDirty || !site_) return;
    ComPtr(site_)->OnStatusChange(isDirty ? PROPPAGESTATUS_DIRTY : PROPPAGESTATUS_CLEAN);
  }

  const PropertyPageClass& class_;
  InnerUnknown inner_{*this};
  IUnknown& outer_;
  ComPtr<IPropertyPageSite> site_;
  std::vector<ComPtr<IDispatch>> controls_;
  PageForm form_{*this};
  // Declared after form_ and so destroyed before it, since the window was made from that form.
  std::unique_ptr<ZRReuse::FormWindow> window_;
  bool isDirty_ = false;
};

}  // namespace

HRESULT CreatePropertyPage(const PropertyPageClass& pageClass, IUnknown* outer, const IID& id,
                           void** result) {
  // An outer object must get the inner unknown, for references to IPropertyPage would count for
  // the outer object itself.
  if (outer && id != IUnknown::iid) return CLASS_E_NOAGGREGATION;
  // The count starts at 0 and this reference makes it 1. A successful query makes it 2, and the
  // return brings it back to 1. After a failed query it falls to 0 and the page is deleted.
  const ComPtr<IUnknown> page(&(new CPropertyPage(pageClass, outer))->Inner());
  return page->QueryInterface(id, result);
}

}  // namespace ZRViewer
