#pragma once
#include <memory>
#include <optional>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Publication.h"
#include "nimbus/pages/composer/NimbusPublishWaveContentView.h"
#include "platform/services/HostNavigator.h"

namespace kx::nimbus {

// Where a wave is written and sent: the service looks at the words, the app uploads what is attached, then it goes out.
class NimbusPublishWave final : public Page {
 public:
  NimbusPublishWave(PageHost& page, const NimbusSettings& settings);

 private:
  void buildBar();
  void changed(NimbusPublishWaveContentView::Change change);

  void send();
  void check();
  void upload();
  void listen();
  void uploaded(const Value& answer);
  void predict();
  void publish();
  void failed();
  void stop(std::string_view why = "");

  void leave();
  void close();

  NimbusContext m_nimbus;
  std::optional<NimbusPublishWaveContentView> m_content;
  Ref<HostLabel> m_send;
  Wave m_wave;  // on its way
  const Publication m_publication;
  WaveFiles m_files;
  bool m_isUploading = false;
  Lifetime m_life;
};

}  // namespace kx::nimbus
