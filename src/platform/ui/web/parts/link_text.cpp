#include "ui/web/parts/link_text.h"

#include <QUrl>

#include <deque>
#include <dlfcn.h>
#include <unistd.h>

namespace {

struct Parsed {
    QByteArray text;
    QUrl url;
};

// The engine parses a few other addresses between a link and its question about it.
constexpr size_t Remembered = 8;

// Newest first, and only of the main thread.
std::deque<Parsed> &recentlyParsed()
{
    static auto *const parsed = new std::deque<Parsed>;
    return *parsed;
}

}

// The dynamic linker finds this definition before Qt's own, so all that the engine parses comes by here.
QUrl QUrl::fromEncoded(const QByteArray &text, ParsingMode mode)
{
    static const auto parseByQt = reinterpret_cast<QUrl (*)(const QByteArray &, ParsingMode)>(
        dlsym(RTLD_NEXT, "_ZN4QUrl11fromEncodedERK10QByteArrayNS_11ParsingModeE"));
    const QUrl url = parseByQt(text, mode);
    if (gettid() == getpid()) {
        // A deep copy: the engine may lend its own bytes.
        recentlyParsed().push_front({ QByteArray(text.constData(), text.size()), url });
        if (recentlyParsed().size() > Remembered)
            recentlyParsed().pop_back();
    }
    return url;
}

QString ui::web::linkText(const QUrl &url)
{
    const auto parsed = std::ranges::find(recentlyParsed(), url, &Parsed::url);
    return QString::fromUtf8(parsed != recentlyParsed().end() ? parsed->text : url.toEncoded());
}
