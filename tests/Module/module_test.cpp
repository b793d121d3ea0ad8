/*
 * Calls the module's exported functions as a host does and checks when it may be unloaded, what a
 * class factory refuses, and how failures and settings show. Factory and CreateObject take over
 * the references that they get, so an object dies with its ComPtr and the unload checks see only
 * what a test still holds. Locale, code page and switches are shared by the process, so the tests
 * set them again before they end.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <stdexcept>

#include "Module/CzregnModule.h"
#include "Reuse/Files/TextFile.h"
#include "define/Report/CZRReport.h"
#include "platform/com/object.h"
#include "platform/com/text.h"
#include "shells/IZRPen.h"
#include "support/recorded_messages.h"
#include "zregn6.h"

using platform::ComPtr;

namespace {

ComPtr<IClassFactory> Factory(const CLSID& classId) {
  ComPtr<IClassFactory> factory;
  void* result = nullptr;
  if (SUCCEEDED(DllGetClassObject(classId, IClassFactory::iid, &result))) {
    factory = ComPtr<IClassFactory>::Adopt(static_cast<IClassFactory*>(result));
  }
  return factory;
}

// The factory is a temporary that goes at the end of its statement. After the return, only the new
// object keeps the module loaded.
template <class I>
ComPtr<I> CreateObject(const CLSID& classId) {
  void* result = nullptr;
  EXPECT_EQ(Factory(classId)->CreateInstance(nullptr, I::iid, &result), S_OK);
  return ComPtr<I>::Adopt(static_cast<I*>(result));
}

TEST(Module, StaysLoadedWhileAHostHoldsSomething) {
  EXPECT_EQ(DllCanUnloadNow(), S_OK);
  {
    const auto factory = Factory(CLSID_ZorbelReport);
    EXPECT_EQ(DllCanUnloadNow(), S_FALSE);
    EXPECT_EQ(factory.get(), Factory(CLSID_ZorbelReport).get());
  }
  EXPECT_EQ(DllCanUnloadNow(), S_OK);
  {
    const auto report = CreateObject<IZorbelReport>(CLSID_ZorbelReport);
    EXPECT_EQ(DllCanUnloadNow(), S_FALSE);
  }
  EXPECT_EQ(DllCanUnloadNow(), S_OK);
  // No factory outlives its statement here, so the lock alone must keep the module loaded, and the
  // unlock may go through a factory that is fetched anew.
  Factory(CLSID_ZorbelReport)->LockServer(true);
  EXPECT_EQ(DllCanUnloadNow(), S_FALSE);
  Factory(CLSID_ZorbelReport)->LockServer(false);
  EXPECT_EQ(DllCanUnloadNow(), S_OK);
}

TEST(Module, RefusesWhatItCannotCreate) {
  // Starts as a non-null pointer, so that the null below proves that a refusal clears it.
  void* result = &result;
  EXPECT_EQ(DllGetClassObject(IUnknown::iid, IClassFactory::iid, &result),
            CLASS_E_CLASSNOTAVAILABLE);
  EXPECT_EQ(result, nullptr);
  EXPECT_EQ(DllGetClassObject(CLSID_ZorbelReport, IClassFactory::iid, nullptr), E_POINTER);

  const auto factory = Factory(CLSID_ZorbelReport);
  result = &result;
  EXPECT_EQ(factory->CreateInstance(factory.get(), IUnknown::iid, &result), CLASS_E_NOAGGREGATION);
  EXPECT_EQ(result, nullptr);
  EXPECT_EQ(factory->CreateInstance(nullptr, IEnumVARIANT::iid, &result), E_NOINTERFACE);
  EXPECT_EQ(factory->CreateInstance(nullptr, IUnknown::iid, nullptr), E_POINTER);
  EXPECT_EQ(DllCanUnloadNow(), S_FALSE) << "the factory is held";
}

TEST(Module, ReportTellsItsVersion) {
  const auto report = CreateObject<IZorbelReport>(CLSID_ZorbelReport);
  BSTR version = nullptr;
  ASSERT_EQ(report->get_Version(&version), S_OK);
  const std::u16string text(platform::ViewOf(version));
  SysFreeString(version);
  EXPECT_TRUE(text.starts_with(u"6."));
  EXPECT_EQ(std::ranges::count(text, u'.'), 3);
}

TEST(Module, HostsChooseLocaleAndCodePage) {
  const auto report = ZRDefine::CZRReport::Create();
  auto* const parameter = report->AddParameter(u"Rate", zrptFloat);
  parameter->Value = platform::Variant(1.5);
  EXPECT_EQ(ZRSetLocale(0x0407), S_OK);
  EXPECT_EQ(parameter->AsString(), u"1,5");
  ZRSetLocale(0x0804);

  EXPECT_EQ(ZRSetAnsiCodePage(1252), S_OK);
  EXPECT_EQ(ZRSetAnsiCodePage(12345), E_INVALIDARG);
  // The refused 12345 has left 1252 in force, where the byte F6 is "ö".
  EXPECT_EQ(ZRReuse::DecodeTextBytes("K\xF6ln"), u"Köln");
  ZRSetAnsiCodePage(936);
}

// Its getters throw behind the shell of IZRPen: one an exception with a text for the user, the
// other a standard one whose text must stay hidden.
struct Failing : platform::Object {
  using Interface = IZRPen;
  double Width() const { throw ZRReuse::CZRException(u"no pen"); }
  OLE_COLOR Color() const { throw std::logic_error("not for users"); }
};

TEST(Module, FailuresGoToTheUserNotToTheHost) {
  CzregnModule::Attached();
  RecordedMessages user;
  const auto object = platform::MakeObject<Failing>();
  const auto pen = platform::QueryFor<IZRPen>(object.get());
  // A value other than 0 shows that the failed call does write its result.
  double width = 7;
  EXPECT_EQ(pen->get_Width(&width), S_OK);
  EXPECT_EQ(width, 0) << "a host reads the result of a call that ends well";
  OLE_COLOR color = 0;
  EXPECT_EQ(pen->get_Color(&color), S_OK);
  EXPECT_THAT(user.texts, testing::ElementsAre(u"no pen", u"发生未知的错误，任务已经中止。"));

  // The switch silences the message only: the call still answers S_OK, and the count of texts
  // stays at 2.
  ZRReuse::Switches().DisableExceptionMsg = true;
  EXPECT_EQ(pen->get_Width(&width), S_OK);
  EXPECT_EQ(user.texts.size(), 2u);
  ZRReuse::Switches() = {};
}

}  // namespace
