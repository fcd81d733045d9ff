#include <gtest/gtest.h>

#include <QApplication>
#include <memory>

namespace {

// One application for all tests of this folder.
class Application : public testing::Environment {
  void SetUp() override { m_application = std::make_unique<QApplication>(m_count, m_arguments); }
  void TearDown() override { m_application.reset(); }

  int m_count = 1;
  char m_name[8] = "desktop";
  char* m_arguments[2] = {m_name, nullptr};
  std::unique_ptr<QApplication> m_application;
};

const testing::Environment* const application = testing::AddGlobalTestEnvironment(new Application);

}  // namespace

// Qt's media engine forgets the options of a film that it can't open.
extern "C" const char* __lsan_default_suppressions() { return "leak:libavutil.so"; }
