#pragma once
#include <QByteArray>
#include <QNetworkAccessManager>
#include <QString>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"

namespace kx {

class HostFiles;
class PhoneClock;

// Where pictures, animations and sounds lie that pages name: in the packed folder `assets` ("mic_off" or
// "asset:mic_off"), in files of the app's own folder ("file://", or its whole path), on the network. Other people name
// them too: nothing else on this computer can be reached.
class Sources {
 public:
  // What came from the network is kept in a part of `folder`; without one only in memory.
  Sources(PhoneClock& clock, const std::string& folder);

  HostFiles* files = nullptr;  // the phone's, once it is there

  static bool isOnWeb(std::string_view address);
  static bool isPacked(std::string_view address);  // in `assets`
  // The file that an address names, whether it is there or not. Packed things have the given ending. Empty for what
  // lies on the network or outside the app's reach.
  QString fileOf(std::string_view address, const char* packedEnding) const;

  using Done = std::function<void(std::optional<QByteArray> bytes)>;
  // What goes on and on, and has not said how long it is, is handed over as it runs: a live stream.
  using Endless = std::function<void(std::shared_ptr<QNetworkReply> stream)>;
  // Answers on a later turn; with nothing when it can't be had.
  // `patienceMs`: how long the network may send nothing.
  void load(std::string_view address, const char* packedEnding, const LifeSign& owner, Done done, Endless endless = {},
            int patienceMs = 30'000);
  int loading() const { return m_loading; }

 private:
  void fetch(const QUrl& url, const LifeSign& owner, Done done, Endless endless, int patienceMs);
  void watchForStream(QNetworkReply* reply, QObject* ears, const LifeSign& owner, Endless endless);

  PhoneClock& m_clock;
  const QString m_assets;
  QNetworkAccessManager m_network;
  int m_loading = 0;
};

}  // namespace kx
