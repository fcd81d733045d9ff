#include "foundation/lists/PagedList.h"

#include <gtest/gtest.h>

#include "platform/simulated/TestHost.h"
#include "platform/views/HostTableView.h"

namespace kx {
namespace {

struct Row {
  explicit Row(HostView& cell) { cell.height(100); }
};

// Twenty rows a page; the test says how each request ends.
class PagedListOnScreen : public testing::Test {
 protected:
  PagedListOnScreen() {
    table.rows<Row>([this] { return int(list.rows().size()); }, [](Row&, int) {});
    table.onLoadMore(life, [this] { list.loadMore(); });
    list.loadFirst();
  }
  void answer(bool ok, int rows, bool more) {
    const std::int64_t start = asked.back();
    Record page = Value::list();
    for (int at = 0; at < rows; ++at) page.add(Value::map({{"id", start + at + 1}}));
    std::exchange(done, nullptr)({.ok = ok, .rows = page, .start = start, .next = start + 20, .more = more});
    phone.advance(0.1);
  }
  void readToTheEnd() {
    table.scrollToEnd();
    phone.advance(0.1);
  }

  TestHost phone;
  HostTableView& table = phone.openEmpty().window().add<HostTableView>().fill();
  std::vector<std::int64_t> asked;
  PagedList::Done done;
  PagedList list{"id",
                 [this](std::int64_t index, PagedList::Done answered) {
                   asked.push_back(index);
                   done = std::move(answered);
                 },
                 [this] {
                   table.reload();
                   showPaging(table, list);
                 }};
  Lifetime life;
};

TEST_F(PagedListOnScreen, goesOnAfterItsEndWhenItIsLoadedAnew) {
  answer(true, 20, true);
  readToTheEnd();
  answer(true, 5, false);
  readToTheEnd();
  EXPECT_EQ(asked, (std::vector<std::int64_t>{0, 20}));

  list.reload();
  answer(true, 20, true);
  readToTheEnd();
  EXPECT_EQ(asked, (std::vector<std::int64_t>{0, 20, 0, 20}));
}

TEST_F(PagedListOnScreen, doesNotRepeatAFailedRequestByItself) {
  answer(true, 3, true);  // the end is in sight
  ASSERT_EQ(asked.back(), 20);
  answer(false, 0, false);
  phone.advance(5);
  EXPECT_EQ(asked, (std::vector<std::int64_t>{0, 20}));
}

// Some servers say of every page that it is the first.
TEST_F(PagedListOnScreen, isNotLoadedWithoutEndWhenItAlwaysBeginsAnew) {
  answer(true, 3, true);
  ASSERT_EQ(asked.back(), 20);
  asked.back() = 0;
  answer(true, 3, true);
  phone.advance(5);
  EXPECT_EQ(asked.size(), 2u);
  EXPECT_EQ(list.rows().size(), 3u);
}

}  // namespace
}  // namespace kx
