/*
 * Shows one applicant for the microphone in a row of picture, name, description and button. The
 * constructor builds the views and takes the permit callback; updateCellWithContent() fills them
 * and stores the applicant, which the button's handler reads when it is tapped.
 */
#include "nimbus/pages/radio/ShangMaiListCell.h"

#include <utility>

#include "foundation/color/darkTwins.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/views/LastTap.h"

namespace kx::nimbus {
namespace {

constexpr double ApplicantHeight = 73, ApplicantSize = 55, AfterAvatar = 8;
constexpr Size ButtonSize{86, 30};

}  // namespace

ShangMaiListCell::ShangMaiListCell(HostView& cell, NimbusContext& nimbus,
                                   std::function<void(const Value& applicant)> permit)
    : m_nimbus(nimbus) {
  HostView& row = cell.add<HostView>().width(Dim::match()).height(ApplicantHeight);
  m_avatar = row.add<HostImageView>().size(ApplicantSize, ApplicantSize).corner(ApplicantSize / 2).left(Side).centerY();
  // The words lie between picture and button: they begin 55 + 8 = 63 after the side margin and end
  // 86 + 10 = 96 before the other one.
  HostView& words = row.add<HostView>().left(Side + ApplicantSize + AfterAvatar).right(Side + ButtonSize.width + 10);
  words.height(44).centerY();
  m_name = addText(words, "", 16).left(0).right(0).top(0);
  m_desc = addText(words, "", 13, Quiet).left(0).right(0).bottom(0);
  m_button = row.add<HostView>().size(ButtonSize.width, ButtonSize.height).corner(ButtonSize.height / 2);
  // Set once for the life of the row, so it must read m_applicant at the tap and not capture an
  // applicant.
  m_button->right(Side).centerY().onTap([this, permit = std::move(permit)] {
    if (m_applicant["hasDone"].num() != 1) permit(m_applicant);
  });
  m_word = addText(*m_button, "", 14).center();
}

void ShangMaiListCell::updateCellWithContent(const Value& applicant) {
  m_applicant = applicant;
  m_nimbus.host().lastTap.guard(*m_button, "permit " + applicant["userId"].text());
  m_avatar->image(pictureOf(m_nimbus, applicant["avatar"].text()));
  m_name->text(applicant["name"].text());
  m_desc->text(applicant["desc"].text());
  // Decides both colour and wording, so the two change together when a row is filled again.
  const bool isDone = applicant["hasDone"].num() != 0;
  m_button->background(isDone ? Color::pair({241, 241, 241}, white(0.08)) : Brand);
  m_word->text(isDone ? "处理完成" : "同意上麦").color(isDone ? Faint : textPair(white()));
}

}  // namespace kx::nimbus
