/*
 * Builds a ZIP archive in memory. Each file adds an entry with its data and a matching directory
 * record, and the directory and an end record follow after the last entry.
 */
#include "sampleshop/catalogue/archive.h"

#include <QDataStream>
#include <QIODevice>

#include <zlib.h>

namespace sampleshop {

// Each number is written in the width of its own type, so callers must pass exactly quint16 or
// quint32; a plain int would shift the fields after it.
template <class... Numbers>
static QByteArray littleEndian(Numbers... numbers)
{
    QByteArray bytes;
    QDataStream stream(&bytes, QIODevice::WriteOnly);
    stream.setByteOrder(QDataStream::LittleEndian);
    (stream << ... << numbers);
    return bytes;
}

QByteArray zipOf(const QList<ArchivedFile> &files)
{
    constexpr quint16 Version = 20, None = 0, Deflated = 8, FirstDay = 0x21;
    QByteArray entries, directory;
    for (const auto &[name, bytes] : files) {
        // Qt puts a length, zlib's head and its checksum around the stream.
        const QByteArray packed = bytes.isEmpty() ? bytes : qCompress(bytes).sliced(6).chopped(4);
        const auto checksum = quint32(crc32(0, reinterpret_cast<const Bytef *>(bytes.constData()), bytes.size()));
        // These fields are the same in the entry and in the directory record, so they are built
        // once.
        const QByteArray facts = littleEndian(Version, None, bytes.isEmpty() ? None : Deflated, None, FirstDay,
            checksum, quint32(packed.size()), quint32(bytes.size()), quint16(name.size()), None);
        // This must run before entries grows, because its size at this moment is the offset at
        // which the file's entry begins.
        directory += "PK\1\2" + littleEndian(Version) + facts
            + littleEndian(None, None, None, quint32(0), quint32(entries.size())) + name;
        entries += "PK\3\4" + facts + name + packed;
    }
    const auto count = quint16(files.size());
    return entries + directory + "PK\5\6"
        + littleEndian(None, None, count, count, quint32(directory.size()), quint32(entries.size()), None);
}

}
