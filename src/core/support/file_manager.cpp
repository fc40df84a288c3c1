#include "core/support/file_manager.h"

#include "base/files.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"

#include <QFileInfo>

namespace VLFileManager {

static constexpr auto BuildsKey = "version"; // By file name: the build that made the copy.

QString getPathForFileName(const QString &name)
{
    return Files::documents() + '/' + QFileInfo(name).fileName();
}

static bool copyResource(const QString &name)
{
    const QByteArray bytes = Files::read(Files::resource(name));
    return !bytes.isNull() && Files::write(getPathForFileName(name), bytes);
}

void checkAndCreateFileForName(const QString &name, Action<bool> done)
{
    const bool isOfThisBuild = UserDefaults::value(BuildsKey)[name.toUtf8()].text() == Client::build();
    const auto refresh = [name, isOfThisBuild] {
        return (isOfThisBuild && Files::exists(getPathForFileName(name))) || copyResource(name);
    };
    inBackground(refresh, Action<const bool &>::unowned([name, done](bool isCurrent) {
        if (isCurrent) {
            Value builds = UserDefaults::value(BuildsKey);
            builds.set(name.toUtf8(), Client::build());
            UserDefaults::set(BuildsKey, builds);
        }
        done(isCurrent);
    }));
}

}
