#include "sampleshop/data_files.h"

#include "sampleshop/json.h"

#include <QCoreApplication>
#include <QFile>

namespace sampleshop {

QByteArray dataFile(const QString &name)
{
    QFile file(QCoreApplication::applicationDirPath() + "/../sampleshop/data/" + name);
    if (!file.open(QIODevice::ReadOnly))
        qFatal("Can't read %s", qPrintable(file.fileName()));
    return file.readAll();
}

Json dataJson(const QString &name)
{
    try {
        return parseJson(dataFile(name));
    } catch (const Json::exception &error) {
        qFatal("%s: %s", qPrintable(name), error.what());
    }
}

}
