/*
 * Checks that several callers who want the same file share one request and each hear how it ended,
 * and that the place of a file is derived from its address. `heard` gathers the answers in order,
 * so comparing it before and after `advance` shows who was told when.
 */
#include "foundation/files/FilePreLoadUtil.h"

#include <gtest/gtest.h>

#include "platform/services/HostFiles.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

TEST(FilePreLoadUtil, fetchesEachFileOnce) {
  TestHost phone;
  FilePreLoadUtil files(phone.openEmpty());
  Lifetime life;
  std::string heard;
  const auto say = [&heard](bool ready) { heard += ready ? "ready " : "failed "; };
  phone.http.on("a.mp4", Value::map({{"a", "film"}}));
  files.preload("http://cdn/a.mp4", life, say);
  files.preload("http://cdn/a.mp4", life, say);
  EXPECT_EQ(heard, "");
  phone.advance(0.1);
  EXPECT_EQ(heard, "ready ready ");
  EXPECT_EQ(phone.http.count("a.mp4"), 1);
  EXPECT_TRUE(files.isHavePreloaded("http://cdn/a.mp4"));
  // The second argument belongs to the place of a file, so the same address counts as not fetched
  // under another one.
  EXPECT_FALSE(files.isHavePreloaded("http://cdn/a.mp4", "SSXLPro"));
  files.preload("http://cdn/a.mp4", life, say);
  EXPECT_EQ(heard, "ready ready ready ") << "at once";

  heard.clear();
  phone.http.fail("b.mp4", 404);
  files.preload("http://cdn/b.mp4", life, say);
  // An empty address must fail like a refused one, and not leave its caller without an answer.
  files.preload("", life, say);
  phone.advance(0.1);
  EXPECT_EQ(heard, "failed failed ");
  EXPECT_FALSE(phone.host.files.exists(FilePreLoadUtil::pathOf("http://cdn/b.mp4") + ".tmp"));
}

TEST(FilePreLoadUtil, namesFilesByTheirAddress) {
  EXPECT_TRUE(FilePreLoadUtil::pathOf("http://x/a.mp4").starts_with("file://KXWolf/offline/VideoEffect/"));
  EXPECT_TRUE(FilePreLoadUtil::pathOf("http://x/a.mp4", "SPYAudio").ends_with(".mp4"));
  // A `..` taken over from the query would make the path point to a folder above.
  EXPECT_EQ(FilePreLoadUtil::pathOf("http://x/a.mp4?v=../../b", "").find(".."), std::string::npos);
}

}  // namespace
}  // namespace kx
