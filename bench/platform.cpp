/*
 * Times the platform's own views, painting and JSON reader against Qt's, and a long list against a
 * short one. Each benchmark prepares its data first and then hands two closures to race(), which
 * runs the own one in the benchmark's loop and afterwards reports the rival's time as a multiple
 * of it. build() and buildWidgets() make like pages for the two sides, so a change to one belongs
 * in the other too, or the ratio compares unequal work.
 */
#include <QHBoxLayout>
#include <QJsonDocument>
#include <QLabel>
#include <memory>
#include <string>

#include "bench/Phone.h"
#include "bench/race.h"
#include "platform/values/Json.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostTableView.h"
#include "platform/views/PageWindow.h"

namespace kx::bench {
namespace {

// ---- A page of a thousand views: 200 rows with a face, two texts and a button

constexpr int Rows = 200;
constexpr Color Face{86, 126, 255}, Button{243, 28, 121}, Night{14, 24, 60};

// Five views for each row, the row itself among them: 200 rows make the thousand, and the column
// comes on top.
void build(HostView& page) {
  HostLinearLayout& column = page.add<HostLinearLayout>().width(Dim::match());
  for (int i = 0; i < Rows; ++i) {
    HostView& row = column.add<HostView>().width(Dim::match()).height(44);
    // A corner of 18 is half of 36, so the face is a circle. It ends at 16 + 36 = 52, and the
    // texts begin 12 points further on.
    row.add<HostView>().size(36, 36).left(16).centerY().corner(18).background(Face);
    row.add<HostLabel>().text("星河入梦").font(15).color(white()).left(64).top(4);
    row.add<HostLabel>().text("在房间里").font(11).color(white(0.6)).left(64).top(24);
    row.add<HostLabel>().text("关注").font(13).color(white()).background(Button).right(16).centerY();
  }
}

QLabel* label(const char* text, int size, const char* color) {
  auto* label = new QLabel(QString::fromUtf8(text));
  QFont font;
  font.setPixelSize(size);
  label->setFont(font);
  QPalette palette;
  palette.setColor(QPalette::WindowText, QColor(color));
  label->setPalette(palette);
  return label;
}

// Five widgets for each row here as well. They are made without a parent and get one from the
// layouts, so that the returned pointer owns the whole tree.
std::unique_ptr<QWidget> buildWidgets() {
  auto page = std::make_unique<QWidget>();
  auto* column = new QVBoxLayout(page.get());
  for (int i = 0; i < Rows; ++i) {
    auto* row = new QWidget;
    auto* line = new QHBoxLayout(row);
    line->addWidget(label("", 15, "blue"));
    auto* texts = new QVBoxLayout;
    texts->addWidget(label("星河入梦", 15, "white"));
    texts->addWidget(label("在房间里", 11, "gray"));
    line->addLayout(texts);
    line->addWidget(label("关注", 13, "white"));
    column->addWidget(row);
  }
  page->resize(375, Rows * 44);
  // A widget that has not been shown has not placed its children yet. Without this call the rival
  // would be spared the layout that window.layout() does on the own side.
  page->layout()->activate();
  return page;
}

// Goal: fifty times as fast as widgets.
void buildAndLayOut1000Views(benchmark::State& state) {
  Phone phone;
  PageWindow& window = phone.page.window();
  race(
      state,
      [&] {
        // The removal is part of the measured work: the next turn needs an empty window, and the
        // rival also destroys its page in each call, as nobody keeps the returned pointer.
        build(window);
        window.layout();
        window.removeAll();
      },
      [] { buildWidgets(); });
}
BENCHMARK(buildAndLayOut1000Views)->Unit(benchmark::kMillisecond);

// Goal: under 8 ms for all 750 x 1624 pixels.
void paintAFullScreen(benchmark::State& state) {
  Phone phone;
  build(phone.page.window());
  // Two pixels a point make 750 x 1624 pixels of this, as many as the rival's image has.
  phone.screen.resize({375, 812}, 2);
  const auto widgets = buildWidgets();
  QImage image(750, 1624, QImage::Format_ARGB32_Premultiplied);
  image.setDevicePixelRatio(2);
  int turn = 0;
  race(
      state,
      [&] {
        // Night on odd turns, black on even ones: a page is painted only where it has changed, so
        // each frame needs a change that covers all of it.
        phone.page.window().background(++turn % 2 ? Night : black());
        phone.screen.frame();
      },
      [&] { widgets->render(&image); });
}
BENCHMARK(paintAFullScreen)->Unit(benchmark::kMillisecond);

// ---- Lists

class Row {
 public:
  // The cell's views are made once, here. Showing another row only changes the text.
  explicit Row(HostView& cell) : m_name(cell.height(68).add<HostLabel>().left(16).centerY()) {}
  void show(int row) { m_name->text(std::to_string(row)); }

 private:
  Ref<HostLabel> m_name;
};

// Goal: as fast as the rival, a list of a hundred rows.
void scroll100000Rows(benchmark::State& state) {
  Phone phone;
  const auto scroller = [&phone](int rows) {
    HostTableView& list = phone.page.window().add<HostTableView>().fill();
    list.rows<Row>([rows] { return rows; }, [](Row& row, int at) { row.show(at); });
    phone.page.window().layout();
    const double middle = list.lastOffset() / 2;
    return [&list, &window = phone.page.window(), middle, turn = 0]() mutable {
      // Goes to 200, 400 and so on up to 1400 points past the middle, then back to the middle.
      // With rows of 68 points, a step of 200 brings about three others into view.
      list.scrollTo(middle + (++turn % 8) * 200);
      window.layout();
    };
  };
  // Both lists are in the same window before the race begins, since arguments are evaluated before
  // the call.
  race(state, scroller(100'000), scroller(100));
}
BENCHMARK(scroll100000Rows)->Unit(benchmark::kMicrosecond);

// ---- JSON

// Goal: twice as fast as Qt's reader.
void readAReplyOf100KB(benchmark::State& state) {
  Record people = Value::list();
  for (int i = 0; i < 700; ++i) {
    people.add(Value::map({{"kanuid", 10'000'000 + i},
                           {"name", "星河入梦"},
                           {"avatar", "https://pictures/a/250.jpg"},
                           {"sex", "F"},
                           {"nobility_level", i % 9 + 101},
                           {"mic_status", 1},
                           {"charm", i * 0.5}}));
  }
  const std::string text = toJson(Value::map({{"ec", 0}, {"data", people}}));
  // Converted ahead of the race, so that the rival's time holds only the reading, and of the same
  // bytes.
  const QByteArray bytes = QByteArray::fromStdString(text);
  state.SetLabel(std::to_string(text.size() / 1000) + " KB");
  race(
      state, [&] { benchmark::DoNotOptimize(parseJson(text)); },
      [&] { benchmark::DoNotOptimize(QJsonDocument::fromJson(bytes)); });
}
BENCHMARK(readAReplyOf100KB)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace kx::bench
