/*
 * Shows the user's meteors and the tasks that earn them, in a table of two sections. The page asks
 * for both whenever it appears, is pulled down or hears that a task is finished; the reply is kept
 * in its members and the table reloaded, which fills the cells from them. A tap on an open task
 * comes back from the cell to the page, which either follows the task's address or returns to the
 * feed and tells it the type.
 */
#include "nimbus/pages/profile/ProfileMeteorTaskPage.h"

#include <string>
#include <utility>

#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/pages/profile/meteorPage.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostSvgaPlayer.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

// The tasks lie on one sheet with the note above them.
constexpr Color Sheet = Color::pair(white(), {17, 17, 17});

class ProfileMeteorTaskHeaderView {
 public:
  ProfileMeteorTaskHeaderView(HostView& cell, NimbusContext& nimbus) {
    HostLinearLayout& column = cell.add<HostLinearLayout>().width(Dim::match());
    column.contentGravity({Align::Center, Align::Start});
    HostView& star = column.add<HostView>().size(80, 80).marginTop(16);
    m_star = star.add<HostImageView>().image("nimbus_meteor_star").fill();
    // The movie lies over the still star in the same 80 by 80 box and runs once for each play;
    // when it ends, the still picture takes its place again.
    m_across = star.add<HostSvgaPlayer>(nimbus.page()).fill().loops(1).hidden();
    m_across->onFinished(m_life, [this](bool) { showMovie(false); });
    m_count = addText(column, "0", 40, Ink, Weight::Medium).marginTop(4);
    addText(column, "我的流星", 16);
    addText(column, "在小云穹中，流星可以被用来点亮电波、打招呼等", 13, Quiet).marginTop(8);
    HostLinearLayout& detail = column.add<HostLinearLayout>().across().size(120, 35).corner(17.5).border(1, Line);
    detail.marginTop(16).marginBottom(22).contentGravity({Align::Center, Align::Center});
    detail.onTap([&nimbus] { nimbus.open().gotoMetorDetailPage(); });
    addText(detail, "查看明细", 13, Quiet);
    detail.add<HostImageView>().image("arrow_right_gray").size(12, 12).marginLeft(2);
    addNote(column);
  }

  void fillData(std::int64_t meteors, bool hasTasks) {
    m_count->text(std::to_string(meteors));
    m_note->gone(!hasTasks);
    // The movie is uncovered before it is started. As this happens on each fill, a reload of the
    // table plays it again.
    showMovie(true);
    m_across->play("nimbus_star_across");
  }

 private:
  void addNote(HostView& column) {
    m_note = column.add<HostView>().width(Dim::match()).height(67).background(Sheet).corner(10, Corners::Top);
    // A strip 11 high that fades from the colour around the sheet into the sheet itself, so that
    // the note has no hard upper edge.
    m_note->add<HostView>()
        .width(Dim::match())
        .height(11)
        .top(0)
        .background(Gradient{{Panel, Sheet}, Gradient::TopToBottom});
    addText(*m_note, "流星奖励于每日凌晨更新", 13, Color::pair({50, 51, 51}, white(0.4)), Weight::Medium)
        .left(Side)
        .centerY(4);
    m_note->add<HostView>().height(0.5).left(Side).right(Side).bottom(0).background(Line);
  }
  // The only place that changes which of the two is seen after building, so one hides as the other
  // shows.
  void showMovie(bool plays) {
    m_star->hidden(plays);
    m_across->hidden(!plays);
  }

  Ref<HostImageView> m_star;
  Ref<HostSvgaPlayer> m_across;
  Ref<HostLabel> m_count;
  Ref<HostView> m_note;
  Lifetime m_life;
};

class ProfileMeteorTaskCell {
 public:
  // The cell knows nothing of pages or addresses; it hands the task back through `go`.
  ProfileMeteorTaskCell(HostView& cell, std::function<void(const Value& task)> go) : m_go(std::move(go)) {
    HostLinearLayout& row = cell.add<HostLinearLayout>().across().width(Dim::match()).padding({Side, 12, Side, 12});
    row.background(Sheet);
    m_icon = row.add<HostImageView>().size(70, 70).corner(35).background(Panel).centerY();
    HostLinearLayout& words = row.add<HostLinearLayout>().weight(1).marginLeft(12).marginRight(12).centerY();
    m_title = addText(words, "", 16, Ink, Weight::Medium);
    m_desc = addText(words, "", 13, Quiet).lines(0).lineSpacing(3).marginTop(4);
    m_button = addText(row, "", 14).align(Align::Center).size(72, 30).corner(15).centerY();
  }

  void fillData(const Value& task) {
    const std::string dark = task["darkIcon"].text();
    // A task without a dark icon uses its light one for both looks, so the picture does not go
    // missing in the dark.
    m_icon->image(task["icon"].text(), dark.empty() ? task["icon"].text() : dark);
    m_title->text(task["title"].text());
    m_desc->text(task["desc"].text());
    // Only a number 0 leaves a task open. A missing isFinish, or one that is no number, counts as
    // finished, so the button offers nothing on an unclear reply.
    const bool isOpen = task["isFinish"].isNumber() && task["isFinish"].num() == 0;
    m_button->text(isOpen ? "待获得" : "已获得");
    m_button->background(isOpen ? Color::pair(Brand, {69, 111, 220}) : Panel);
    m_button->color(isOpen ? Color::pair(white(), white(0.8)) : Color::pair({205, 205, 205}, white(0.3)));
    // Cells are filled again with other tasks, so a finished one has to clear the handler;
    // otherwise a tap would still open the task shown before. The task is captured with the
    // handler and not looked up by row.
    m_button->onTap(isOpen ? std::function<void()>([this, task] { m_go(task); }) : nullptr);
  }

 private:
  const std::function<void(const Value&)> m_go;
  Ref<HostImageView> m_icon;
  Ref<HostLabel> m_title, m_desc, m_button;
};

}  // namespace

ProfileMeteorTaskPage::ProfileMeteorTaskPage(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings) {
  m_table = buildMeteorPage(m_nimbus, m_life, "", "12178", "orbelle.meteor_task").add<HostTableView>().fill();
  m_table->indicator(false).adapter(m_life, *this).onRefresh(m_life, [this] { netTasks(); });
  if (m_nimbus.host().system.isAndroid()) m_table->contentInset({0, 0, 0, 35});
  // The first question comes from here too, since the constructor asks nothing itself. Coming back
  // from a task's page brings fresh numbers in the same way.
  page.window().onAppear(m_life, [this] { netTasks(); });
  m_nimbus.host().events.on("event_task_finish", m_life, [this](const Value&) { netTasks(); });
}

void ProfileMeteorTaskPage::netTasks() {
  m_asking.restart();  // a task may have been finished since the last question
  // Bound to m_asking and not to m_life, so that a new question can give up the one before it
  // while the page's other listeners stay.
  m_nimbus.api().call(URLType::StarTask, {}, m_asking, [this](const ApiReply& reply) {
    m_table->stopRefreshing();
    // Set after a failure as well, so the head appears in any case: with 0 meteors if nothing has
    // ever come, or else with the last number known.
    m_isAnswered = true;
    // A failed reply, or one whose data is no map, leaves the earlier number and tasks standing.
    if (reply.ok && reply.reply["data"].isMap()) {
      m_meteors = reply.data["totalStarCount"].whole();
      // Anything but a list becomes an empty one, as rows() takes its size for the second section.
      m_tasks = reply.data["taskList"].isList() ? reply.data["taskList"] : Value::list();
      // True as soon as data has come, even with an empty list, so the note below the head can
      // stand without tasks.
      m_hasTasks = true;
    }
    m_table->reload();
  });
}

void ProfileMeteorTaskPage::create(HostCell& cell) {
  if (cell.reuseId() == "head") {
    cell.make<ProfileMeteorTaskHeaderView>(m_nimbus);
  } else {
    cell.make<ProfileMeteorTaskCell>([this](const Value& task) { open(task); });
  }
}

// Section 0 is the head; in section 1 the row is the task's index.
void ProfileMeteorTaskPage::fill(HostCell& cell, RowAt at) {
  if (at.section == 0) return cell.as<ProfileMeteorTaskHeaderView>().fillData(m_meteors, m_hasTasks);
  cell.as<ProfileMeteorTaskCell>().fillData(m_tasks[at.row]);
}

// Some tasks are done where the waves are read; the feed hears which.
void ProfileMeteorTaskPage::open(const Value& task) const {
  // Only isHome equal to 1 leads to the feed; a task without that field follows its action.
  if (task["isHome"].num() != 1) return void(m_nimbus.app().openGoto(task["action"].text()));
  Host& host = m_nimbus.host();
  const std::string type = task["type"].text();
  // The feed page is brought forward first and told afterwards.
  host.navigator.popTo("NimbusFeedPage");
  // The type is put both into the map inside the message and onto the message itself, so a
  // listener finds it in either place.
  host.events.post("NIMBUS_OPEN_HOME_NOTI",
                   eventMessage(Value::map({{"type", type}}), NativeSide | ScriptSide).set("type", type));
}

}  // namespace kx::nimbus
