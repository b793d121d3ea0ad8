// A host may have classes with the names of the engine's own.
#include <gtest/gtest.h>

#include "zregn6.h"

class ClassFactory {
 public:
  virtual int Answer();
};
int ClassFactory::Answer() { return 42; }

namespace {

TEST(HostNames, DoNotReplaceTheEngines) {
  EXPECT_EQ(ClassFactory().Answer(), 42);
  IClassFactory* factory = nullptr;
  ASSERT_EQ(
      DllGetClassObject(CLSID_ZorbelReport, IClassFactory::iid, reinterpret_cast<void**>(&factory)),
      S_OK);
  EXPECT_EQ(factory->AddRef(), 2u);
  factory->Release();
  factory->Release();
}

}  // namespace
