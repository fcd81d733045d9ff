/*
 * Starts one Qt for the program when first needed, and builds each Phone upon it.
 */
#include "bench/Phone.h"

#include <QApplication>

#include "platform/views/PageWindow.h"

namespace kx::bench {

void startQt() {
  if (QCoreApplication::instance()) return;
  qputenv("QT_QPA_PLATFORM", "offscreen");
  // QApplication keeps references to these, so they must outlive this call.
  static int count = 1;
  static char name[] = "bench", *words[] = {name, nullptr};
  new QApplication(count, words);  // Qt ends with the program
}

// The comma has Qt running before the base class is built.
Phone::Phone() : DesktopPhone((startQt(), Settings{})), page(host.openPage({"bench", {}, ""})) {}

}  // namespace kx::bench
