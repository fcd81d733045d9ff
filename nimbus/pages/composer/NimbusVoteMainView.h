#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "nimbus/core/widgets/CountedField.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostScrollView.h"

namespace kx::nimbus {

class NimbusContext;

inline constexpr int MostVoteOptions = 4;

// An option as it was filled in.
struct VoteOption {
  std::string text, image;
};
// Why a vote with these options can't be made yet; empty when it can.
std::string_view faultOf(std::string_view title, const std::vector<VoteOption>& options);
// What a composer takes: "title", "voteInfo" and "type", which is 1 when the options are pictures.
Value voteSetup(std::string_view title, const std::vector<VoteOption>& options);

// One line of the editor: the words of an option and, at their end, its picture.
class NimbusVoteOptionsView {
 public:
  NimbusVoteOptionsView(HostView& column, NimbusContext& nimbus, int index, std::function<void()> deleted);

  VoteOption read() const { return {m_text->text(), m_path}; }
  void show(const VoteOption& option);
  void use(bool isUsed, bool canDelete);
  HostEditText& input() const { return *m_text; }
  HostView& view() const { return *m_view; }

 private:
  void showImage(const std::string& path);
  void tapped();

  NimbusContext& m_nimbus;
  std::string m_path;
  Ref<HostView> m_view, m_field, m_delete, m_forget;
  Ref<HostEditText> m_text;
  Ref<HostImageView> m_picture;
  Lifetime m_life;
};

// The sheet on which a vote with two to four options is made, or changed when it is given one.
class NimbusVoteMainView {
 public:
  NimbusVoteMainView(NimbusContext& nimbus, HostView& parent, const Value& setup, std::function<void()> close);

 private:
  void buildHead(HostView& sheet, bool isEdited);
  void buildTitle(HostView& column);
  void buildOptions(HostView& column);
  void fill(const Value& setup);
  void use(int rows);
  void removeOption(int index);
  void avoidKeyboard(double height);
  void confirm();

  NimbusContext& m_nimbus;
  const std::function<void()> m_close;
  int m_rows = 2;
  Ref<HostScrollView> m_scroll;
  Ref<CountedField> m_title;
  std::vector<std::unique_ptr<NimbusVoteOptionsView>> m_options;
  Ref<HostView> m_add, m_confirm;
  Lifetime m_life;
};

}  // namespace kx::nimbus
