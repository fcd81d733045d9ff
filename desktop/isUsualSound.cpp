#include "desktop/isUsualSound.h"

#include <algorithm>
#include <span>

extern "C" {
#include <libavformat/avformat.h>
#include <libavutil/avstring.h>
}

namespace kx {
namespace {

constexpr const char* Kinds =
    "aac,aiff,amr,ape,asf,au,avi,caf,flac,flv,iff,ircam,live_flv,matroska,mov,mp3,mpeg,mpegts,mxf,nut,ogg,rm,tta,voc,"
    "w64,wav,wv";

}  // namespace

bool isUsualSound(int rate, int channels) {
  constexpr int HighestRate = 384'000, MostChannels = 8;
  return rate > 0 && rate <= HighestRate && channels > 0 && channels <= MostChannels;
}

// Some kinds name no rate at their beginning. These know only usual ones.
bool isUsualFilm(const std::string& file) {
  AVDictionary* options = nullptr;
  av_dict_set(&options, "protocol_whitelist", "file", 0);
  av_dict_set(&options, "format_whitelist", Kinds, 0);
  av_dict_set(&options, "max_streams", "8", 0);
  AVFormatContext* film = nullptr;
  const bool isRead = avformat_open_input(&film, file.c_str(), nullptr, &options) >= 0;
  av_dict_free(&options);
  if (!isRead) return false;
  bool isUsual = true;
  for (const AVStream* stream : std::span(film->streams, film->nb_streams)) {
    const AVCodecParameters& sound = *stream->codecpar;
    if (sound.codec_type != AVMEDIA_TYPE_AUDIO || sound.sample_rate == 0) continue;
    isUsual = isUsual && isUsualSound(sound.sample_rate, std::max(1, sound.ch_layout.nb_channels));
  }
  avformat_close_input(&film);
  return isUsual;
}

// With as many bytes as the engine looks at first, and as sure as it wants to be. Otherwise it would read on, and could
// find a playlist after all.
bool beginsAsFilm(QByteArray bytes) {
  const int size = int(std::min(bytes.size(), FilmStart));
  bytes.resize(size);
  bytes.append(AVPROBE_PADDING_SIZE, 0);
  const AVProbeData film{"", reinterpret_cast<unsigned char*>(bytes.data()), size, nullptr};
  int sureness = AVPROBE_SCORE_MAX / 4;
  const AVInputFormat* const kind = av_probe_input_format2(&film, 1, &sureness);
  return kind && av_match_list(kind->name, Kinds, ',') > 0;
}

}  // namespace kx
