// The engine in a program that has no windows and wants to stay as it is.
#include <gmock/gmock.h>

#include <clocale>
#include <cstdlib>
#include <filesystem>

#include "platform/files/read_file.h"
#include "zregn6.h"

namespace {

TEST(ServerProcess, GetsNoToolkitNoThreadAndNoLocale) {
  setenv("LC_ALL", "C.UTF-8", 1);  // what a call for the user's locale would find
  IClassFactory* factory = nullptr;
  IZorbelReport* report = nullptr;
  ASSERT_EQ(DllGetClassObject(CLSID_ZorbelReport, IClassFactory::iid,
                              reinterpret_cast<void**>(&factory)),
            S_OK);
  ASSERT_EQ(factory->CreateInstance(nullptr, IZorbelReport::iid, reinterpret_cast<void**>(&report)),
            S_OK);
  factory->Release();

  EXPECT_THAT(platform::ReadFile("/proc/self/maps"),
              testing::Not(testing::ContainsRegex("libQt|libgtk|libzregn6ui")));
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator("/proc/self/task"), {}), 1);
  EXPECT_STREQ(std::setlocale(LC_ALL, nullptr), "C");

  report->Release();
  EXPECT_EQ(DllCanUnloadNow(), S_OK);
}

}  // namespace
