/*
 * Builds a picture with two lines below it at fixed heights, in one of two looks from a table. It
 * starts hidden, and its public views let the owner adjust them directly.
 */
#include "foundation/widgets/KXWolfFamilyEmptyView.h"

#include "foundation/color/palette.h"

namespace kx {
namespace {

struct Look {
  std::string_view icon;
  bool fillsWidth;
  Weight weight;
  Color title, subTitle;
};
// `Style` is the index into this table, so the rows must keep the order of the enum: `Gray` is 0,
// `White` is 1.
constexpr Look Looks[] = {{"empty_list", true, Weight::Bold, Ink, Quiet},
                          {"empty_list_white", false, Weight::Medium, white(), white(0.6)}};

}  // namespace

KXWolfFamilyEmptyView::KXWolfFamilyEmptyView(Style style, std::string_view title, std::string_view subTitle)
    : emptyIcon(add<HostImageView>().image(Looks[style].icon).size(95, 95).centerX().top(0)),
      titleLabel(add<HostLabel>().text(title).font(16, Looks[style].weight).color(Looks[style].title)),
      subTitleLabel(add<HostLabel>().text(subTitle).font(16).color(Looks[style].subTitle)) {
  // The title begins where the icon ends, at 95. It is 22.5 high, and 5 free points lead to 122.5;
  // the second line's 20 make up the whole 142.5.
  titleLabel->height(22.5).centerX().top(95);
  subTitleLabel->height(20).centerX().top(122.5);
  width(Looks[style].fillsWidth ? Dim::match() : Dim::wrap()).minWidth(130).height(142.5).hidden();
}

void KXWolfFamilyEmptyView::setTitleAndSubTitle(std::string_view title, std::string_view subTitle) {
  // An empty text is skipped, so a line can't be cleared this way.
  if (!title.empty()) titleLabel->text(title);
  if (!subTitle.empty()) subTitleLabel->text(subTitle);
}

}  // namespace kx
