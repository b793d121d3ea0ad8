// Files and mail handed to the desktop's programs, which write down what they get.
#include "platform/shell/desktop.h"

#include <gmock/gmock.h>

#include "support/desktop_programs.h"

namespace {

using testing::ElementsAre;

TEST(Desktop, ProgramsGetEveryTextAsItIs) {
  const DesktopPrograms programs;
  // A shell would expand or split this name at the dollar sign, the quotes, the semicolon and the
  // spaces. It has to arrive as one unchanged argument.
  const std::filesystem::path file = "/tmp/-a $(reboot) \"b\"; c'd*.pdf";

  EXPECT_TRUE(platform::OpenWithDesktop(file));
  EXPECT_THAT(programs.Arguments("xdg-open"), ElementsAre(file));

  EXPECT_TRUE(platform::ComposeMail({"a@b.cn", "--attach `id`", "你好\n$HOME", {file, "/b"}}));
  EXPECT_THAT(programs.Arguments("xdg-email"),
              ElementsAre("--utf8", "--subject", "--attach `id`", "--body", "你好\n$HOME",
                          "--attach", file, "--attach", "/b", "a@b.cn"));
  // Empty fields leave out their options altogether, not pass them with empty values.
  EXPECT_TRUE(platform::ComposeMail({}));
  EXPECT_THAT(programs.Arguments("xdg-email"), ElementsAre("--utf8"));
}

TEST(Desktop, AddressesAreNoOptions) {
  const DesktopPrograms programs;
  // The address goes last with no option name before it, so a leading dash would turn it into an
  // option, and a mailto query could attach a file.
  for (const char* const address : {"--attach=/etc/passwd", "mailto:a@b.cn?attach=/etc/passwd"})
    EXPECT_FALSE(platform::ComposeMail({address, {}, {}, {}})) << address;
}

TEST(Desktop, FailuresAreTold) {
  const DesktopPrograms programs(3);
  EXPECT_FALSE(platform::ComposeMail({}));
  // Missing programs give a plain false from both functions, with no exception to catch.
  const DesktopPrograms none(DesktopPrograms::kMissing);
  EXPECT_FALSE(platform::ComposeMail({}));
  EXPECT_FALSE(platform::OpenWithDesktop("/tmp/a.pdf"));
}

}  // namespace
