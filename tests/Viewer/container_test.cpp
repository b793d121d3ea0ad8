// Both viewer controls as a form designer uses them, through their interfaces alone.
#include "support/container.h"

#include <gmock/gmock.h>

#include "Reuse/Window/FormItems.h"
#include "Viewer/CViewerFrame.h"
#include "Viewer/NamedProperties.h"
#include "platform/text/encoding.h"
#include "support/bitmap_window.h"

namespace {

using platform::ComPtr, platform::QueryFor, platform::Variant;

// The value differs from the default. The item shows the property on the page, unless it is 0.
struct Property {
  const char16_t* name;
  VARTYPE type;
  std::int32_t value, item;
};

// The properties stand in the order of the stream.
struct Kind {
  const char* name;
  CLSID id;
  std::vector<Property> properties;
};
// GoogleTest turns this output into the name of the test through PrintToStringParamName, so names
// must be unique and hold only letters, digits or underscores.
void PrintTo(const Kind& kind, std::ostream* out) { *out << kind.name; }

constexpr auto kSystemColor = static_cast<std::int32_t>(0x80000010);

// BorderStyle must stay first and VT_I4 in both kinds: one test changes the front value, and
// another damages the type of the second property at a fixed offset.
const Kind kPreview{"Preview",
                    CLSID_ZRPrintViewer,
                    {{u"BorderStyle", VT_I4, 2, 0},
                     {u"ColPages", VT_I2, 5, 20211},
                     {u"RowPages", VT_I2, 4, 20213},
                     {u"ZoomPercent", VT_I2, 250, 20214},
                     {u"ShowRuler", VT_BOOL, 0, 20216},
                     {u"ShowToolbar", VT_BOOL, 0, 20215},
                     {u"GenerateStyle", VT_I4, 4, 20212},
                     {u"ViewMode", VT_I4, 3, 20210},
                     {u"ShowMarginCorner", VT_BOOL, 0, 20217},
                     {u"ShowBookmark", VT_BOOL, 1, 20218},
                     {u"Searchable", VT_BOOL, 0, 0}}};

// Item numbers belong to the page of one kind only: 20210 is ViewMode above and GridTitle3D here.
const Kind kDisplay{"Display",
                    CLSID_ZRDisplayViewer,
                    {{u"BorderStyle", VT_I4, 2, 20209},
                     {u"ShowHeader", VT_BOOL, 0, 20207},
                     {u"ShowFooter", VT_BOOL, 0, 20208},
                     {u"RowsPerPage", VT_I2, -1, 0},
                     {u"LeftGap", VT_I2, 11, 20218},
                     {u"RightGap", VT_I2, 12, 20219},
                     {u"TopGap", VT_I2, 13, 20220},
                     {u"BottomGap", VT_I2, 14, 20221},
                     {u"GridTitle3D", VT_BOOL, 1, 20210},
                     {u"Resortable", VT_BOOL, 1, 20214},
                     {u"ResortCaseSensitive", VT_BOOL, 1, 20215},
                     {u"ResortDefaultAsc", VT_BOOL, 0, 20217},
                     {u"ShowToolbar", VT_BOOL, 1, 0},
                     {u"AlwaysShowHScrollBar", VT_BOOL, 1, 20211},
                     {u"AlwaysShowVScrollBar", VT_BOOL, 1, 20212},
                     {u"ColumnMove", VT_BOOL, 0, 20223},
                     {u"ColumnResize", VT_BOOL, 0, 20222},
                     {u"RowSelection", VT_BOOL, 0, 20213},
                     {u"BackgroundColor", VT_UI4, kSystemColor, 0},
                     {u"SelectionBackColor", VT_UI4, 0x123456, 1002},
                     {u"SelectionForeColor", VT_UI4, kSystemColor, 1003},
                     {u"SelectionFollowScroll", VT_BOOL, 1, 20216},
                     {u"Searchable", VT_BOOL, 0, 20224},
                     {u"GridCenterView", VT_BOOL, 0, 20225},
                     {u"GridCanShrink", VT_BOOL, 0, 0}}};

// Every value that is true gives 1.
std::int32_t Get(IDispatch& control, const char16_t* name) {
  Variant value;
  EXPECT_EQ(ZRViewer::GetNamedProperty(control, name, value), S_OK);
  // VARIANT_TRUE is -1, hence the comparison. Everything else is read as 32 bits, so the getters
  // must widen even what is stored as VT_I2, or -1 would not come back as -1.
  return value.vt == VT_BOOL ? value.boolean != 0 : value.i4;
}

HRESULT Put(IDispatch& control, const char16_t* name, std::int32_t value) {
  return ZRViewer::PutNamedProperty(control, name, Variant(value));
}

struct InContainer : testing::TestWithParam<Kind> {
  // The control may hold the container as site or sink. Once it is released, any reference left
  // over is one that was not given back.
  void TearDown() override {
    control.reset();
    EXPECT_EQ(container.references, 0);
  }

  ComPtr<IDispatch> Create() const { return CreateInstance<IDispatch>(GetParam().id); }
  template <class Interface>
  ComPtr<Interface> As() const {
    return QueryFor<Interface>(control.get());
  }
  bool IsDirty() const { return As<IPersistStreamInit>()->IsDirty() == S_OK; }

  void PutAll() {
    for (const Property& property : properties) Put(*control, property.name, property.value);
  }
  std::vector<std::int32_t> ValuesOf(IDispatch& object) const {
    std::vector<std::int32_t> values;
    for (const Property& property : properties) values.push_back(Get(object, property.name));
    return values;
  }
  // Connects the container as site and property sink in one call, then as data sink. No test takes
  // these connections back, so releasing the control has to end them. A failed ASSERT leaves this
  // helper only, not the test.
  void Listen() {
    std::uint32_t cookie;
    ASSERT_EQ(
        As<IQuickActivate>()->QuickActivate(&container, nullptr, nullptr, &container, &cookie),
        S_OK);
    ASSERT_EQ(As<IDataObject>()->DAdvise(&container, &cookie), S_OK);
  }
  ComPtr<IPropertyPage> OpenPage(std::vector<IUnknown*> objects) {
    CLSID pageClass;
    As<ISpecifyPropertyPages>()->GetPage(&pageClass);
    auto page = CreateInstance<IPropertyPage>(pageClass);
    page->SetPageSite(&container);
    page->SetObjects(objects.size(), objects.data());
    EXPECT_EQ(page->Activate(nullptr, nullptr), S_OK);
    return page;
  }

  // Members go in reverse order, so the control is destroyed before the container and the desktop
  // that it may still use.
  BitmapDesktop desktop;
  Container container;
  const std::vector<Property>& properties = GetParam().properties;
  ComPtr<IDispatch> control = Create();
};

TEST_P(InContainer, APutAsksStoresAndTellsUnlessNothingChanges) {
  Listen();
  for (const auto& [name, type, value, item] : properties) {
    SCOPED_TRACE(platform::ToUtf8(name));
    DISPID id;
    control->GetIDOfName(name, &id);
    const std::string number = "(" + std::to_string(id) + ")";
    // Saving with the clear flag makes the control clean, so the dirty checks of this round speak
    // of this property alone.
    As<IPersistPropertyBag>()->Save(&container, true);

    // A refusal by the site comes back as S_FALSE from the put, and neither the value nor the
    // dirty state changes.
    container.answerToRequests = S_FALSE;
    EXPECT_EQ(Put(*control, name, value), S_FALSE);
    EXPECT_EQ(container.Take(), "Request" + number);
    EXPECT_TRUE(Get(*control, name) != value && !IsDirty());

    // With consent the order is fixed: ask, store, report. For BorderStyle, whose id is -504, the
    // log reads Request(-504) Changed(-504) Data.
    container.answerToRequests = S_OK;
    EXPECT_EQ(Put(*control, name, value), S_OK);
    EXPECT_EQ(container.Take(), "Request" + number + " Changed" + number + " Data");
    EXPECT_TRUE(Get(*control, name) == value && IsDirty());

    Put(*control, name, value);
    EXPECT_EQ(container.Take(), "");
  }
}

TEST_P(InContainer, FreezingSilencesOnlyThePropertySinks) {
  Listen();
  As<IViewObject>()->SetAdvise(&container);
  // Freezing is counted: two calls with true and one with false leave a count of 1, so the next
  // put is neither asked for nor reported to the property sink, while the view and data sinks
  // still hear of it.
  As<IOleControl>()->FreezeEvents(true);
  As<IOleControl>()->FreezeEvents(true);
  As<IOleControl>()->FreezeEvents(false);
  Put(*control, u"BorderStyle", zrvbsNone);
  EXPECT_EQ(container.Take(), "View Data");
  As<IOleControl>()->FreezeEvents(false);
  Put(*control, u"BorderStyle", zrvbsFixed3D);
  EXPECT_EQ(container.Take(), "Request(-504) Changed(-504) View Data");
}

TEST_P(InContainer, PropertiesComeBackFromAStreamAStorageAndABag) {
  PutAll();
  ASSERT_EQ(As<IPersistStreamInit>()->Save(&container, false), S_OK);
  EXPECT_TRUE(IsDirty());
  std::string expected("\x00\x0E\x00\x00", 4);
  for (const auto& [name, type, value, item] : properties) {
    // Each entry is a two-byte type and a value of two or four bytes, low byte first. ShowBookmark
    // with 1 becomes 0B 00 FF FF, as true is stored as -1.
    const std::int32_t stored = type == VT_BOOL ? -value : value;
    expected.append(reinterpret_cast<const char*>(&type), 2);
    expected.append(reinterpret_cast<const char*>(&stored),
                    type == VT_I2 || type == VT_BOOL ? 2 : 4);
  }
  EXPECT_EQ(container.bytes, expected);
  // The announced size has to be exact: 4 bytes of header, 6 for each four-byte property and 4 for
  // each other, which makes 54 for Preview.
  std::uint64_t size = 0;
  As<IPersistStreamInit>()->GetSizeMax(&size);
  EXPECT_EQ(size, expected.size());

  // Loads into a fresh control. As every value in the table differs from its default, a property
  // that the load skipped would show.
  const auto expectLoaded = [&](auto load) {
    const auto loaded = Create();
    EXPECT_EQ(load(loaded.get()), S_OK);
    EXPECT_EQ(ValuesOf(*loaded), ValuesOf(*control));
    EXPECT_EQ(QueryFor<IPersistStorage>(loaded.get())->IsDirty(), S_FALSE);
  };
  expectLoaded([&](IDispatch* to) { return QueryFor<IPersistStreamInit>(to)->Load(&container); });

  ASSERT_EQ(As<IPersistStorage>()->Save(&container, true), S_OK);
  EXPECT_TRUE(container.streamName == u"Contents" && !IsDirty());
  expectLoaded([&](IDispatch* to) { return QueryFor<IPersistStorage>(to)->Load(&container); });

  ASSERT_EQ(As<IPersistPropertyBag>()->Save(&container, true), S_OK);
  EXPECT_EQ(container.bag.size(), properties.size());
  for (const Property& property : properties)
    EXPECT_EQ(container.bag[property.name].vt, property.type);
  expectLoaded([&](IDispatch* to) { return QueryFor<IPersistPropertyBag>(to)->Load(&container); });
}

TEST_P(InContainer, ADamagedStreamChangesNothingAndABagMayHoldLess) {
  PutAll();
  As<IPersistStreamInit>()->Save(&container, true);
  const std::string whole = container.bytes;
  control = Create();
  const auto defaults = ValuesOf(*control);
  std::string newer = whole, wrongType = whole;
  newer[1] = 0x0F;
  // Offset 10 is the type of the second property: 4 bytes of header, then 2 of type and 4 of value
  // for BorderStyle.
  wrongType[10] = VT_BSTR;
  // The second case lacks only its last byte, so nearly all values can be read. They may be
  // applied only after the whole stream has proved good.
  for (const std::string& bytes :
       {std::string(), whole.substr(0, whole.size() - 1), newer, wrongType}) {
    container.bytes = bytes;
    container.readPosition = 0;
    EXPECT_TRUE(FAILED(As<IPersistStreamInit>()->Load(&container)));
    EXPECT_EQ(ValuesOf(*control), defaults);
  }

  // The bag holds one property, as text. It is converted to a number, and the properties it lacks
  // keep their values.
  container.bag[u"BorderStyle"] = u"3";
  EXPECT_EQ(As<IPersistPropertyBag>()->Load(&container), S_OK);
  auto expected = defaults;
  expected.front() = zrvbsNone;
  EXPECT_EQ(ValuesOf(*control), expected);
}

TEST_P(InContainer, ItsSiteHearsOfItsWindowWhichShowsOnlyTheBorderToADesigner) {
  Listen();
  // Preview has its toolbar by default and Display does not; this puts both in the same state.
  // Take then drops what the put logged.
  Put(*control, u"ShowToolbar", 1);
  container.Take();
  auto& frame = *platform::EngineObject<ZRViewer::CViewerFrame>(control.get());
  for (const bool isDesigning : {true, false}) {
    container.isDesigning = isDesigning;
    EXPECT_EQ(As<IOleObject>()->DoVerb(OLEIVERB_PRIMARY, nullptr, 300, 200), S_OK);
    EXPECT_EQ(container.Take(), isDesigning ? "PropertyFrame" : "Activate");
    // While designing, the primary verb only asked for the property frame, so this verb activates
    // the control. Otherwise it is active already, and only Close adds to the log.
    EXPECT_EQ(As<IOleObject>()->DoVerb(OLEIVERB_SHOW, nullptr, 300, 200), S_OK);
    EXPECT_EQ(frame.GetToolbar().IsShown(), !isDesigning);
    for (const BitmapWindow* child : BitmapWindow::Of(frame).children) {
      EXPECT_EQ(child->IsShown(), !isDesigning);
    }
    As<IOleObject>()->Close();
    EXPECT_EQ(container.Take(), isDesigning ? "Activate Deactivate" : "Deactivate");
  }

  constexpr std::uint32_t kBlack = 0xFF000000, kRed = 0xFFFF0000;
  // Draw may touch the border only: index 4 is the middle of the 3 by 3 pixels and stays red, the
  // eight around it turn black.
  std::vector<std::uint32_t> pixels(9, kRed), framed(9, kBlack);
  framed[4] = kRed;
  Put(*control, u"BorderStyle", zrvbsFixedSingle);
  As<IViewObject>()->Draw(pixels.data(), 3, 3);
  EXPECT_EQ(pixels, framed);
}

TEST_P(InContainer, EachItemOfItsPageShowsAndChangesItsOwnProperty) {
  using namespace ZRReuse::forms;
  for (const Property& property : properties) {
    if (!property.item) continue;
    SCOPED_TRACE(platform::ToUtf8(property.name));
    const auto first = Create(), second = Create(), wanted = Create();
    Put(*wanted, property.name, property.value);
    // The container is no viewer, and the page has to pass over it. The cast picks one of its
    // several interfaces to serve as IUnknown.
    const auto page = OpenPage({static_cast<IStream*>(&container), first.get(), second.get()});
    ZRReuse::FormItem& item = (*desktop.page)[property.item];
    EXPECT_EQ(GetInteger(item), Get(*first, property.name));

    SetInteger(item, property.value);
    // Two commands, yet the site hears of the change once: the log has a single Dirty, then Clean
    // from Apply.
    desktop.page->Command(property.item);
    desktop.page->Command(property.item);
    EXPECT_EQ(page->IsPageDirty(), S_OK);
    EXPECT_EQ(page->Apply(), S_OK);
    EXPECT_EQ(container.Take(), "Dirty Clean");
    EXPECT_EQ(ValuesOf(*first), ValuesOf(*wanted));
    EXPECT_EQ(ValuesOf(*second), ValuesOf(*wanted));
  }
}

INSTANTIATE_TEST_SUITE_P(Viewers, InContainer, testing::Values(kPreview, kDisplay),
                         testing::PrintToStringParamName());

TEST(DisplayInContainer, AGapBeyondSixteenBitsFailsTheSaveAndKeepsTheStoredOne) {
  Container container;
  const auto control = CreateInstance<IDispatch>(CLSID_ZRDisplayViewer);
  const auto storage = QueryFor<IPersistStorage>(control.get());
  ASSERT_EQ(storage->Save(&container, true), S_OK);
  const std::string stored = container.bytes;
  // The property accepts 40000, but its stream entry is VT_I2, which ends at 32767. The save must
  // fail without replacing the stored bytes or marking the control clean.
  Put(*control, u"LeftGap", 40000);
  EXPECT_TRUE(FAILED(storage->Save(&container, true)));
  EXPECT_EQ(storage->IsDirty(), S_OK);
  EXPECT_EQ(container.bytes, stored);
}

TEST(DisplayInContainer, OnlyItsPageMayBecomeAPartOfAnotherObject) {
  Container container;
  IStream* const outer = &container;
  for (const CLSID& id : {CLSID_ZRDisplayViewer, CLSID_ZRPrintViewer, CLSID_ZRPrintViewerProps}) {
    EXPECT_FALSE(CreateInstance<IUnknown>(id, outer));
  }
  // This class accepts an outer object. The inner pointer holds the page's own IUnknown;
  // references to its other interfaces count on the outer object, so page accounts for the single
  // reference at the end.
  const auto inner = CreateInstance<IUnknown>(CLSID_ZRDisplayViewerProps, outer);
  const auto page = QueryFor<IPropertyPage>(inner.get());
  ASSERT_TRUE(page);
  EXPECT_EQ(container.references, 1);
}

}  // namespace
