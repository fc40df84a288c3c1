/*
 * Inflates a gzip stream with zlib, whose state lives from the constructor to the destructor, so
 * the pieces must come in order.
 */
#include "net/gzip_reader.h"

#define ZLIB_CONST
#include <zlib.h>

namespace net {

GzipReader::GzipReader()
    : stream_(std::make_unique<z_stream>())
{
    // Added to the window bits, this makes zlib expect a gzip header.
    constexpr int GzipHeader = 16;
    inflateInit2(stream_.get(), MAX_WBITS + GzipHeader);
}

GzipReader::~GzipReader()
{
    inflateEnd(stream_.get());
}

std::optional<QByteArray> GzipReader::unpack(const QByteArray &piece, qint64 enough)
{
    stream_->next_in = reinterpret_cast<const Bytef *>(piece.constData());
    stream_->avail_in = uInt(piece.size());

    QByteArray plain;
    char buffer[32 * 1024];
    // Checked before each round, so the result may exceed `enough` by up to 32 KB.
    while (!isComplete_ && plain.size() <= enough) {
        stream_->next_out = reinterpret_cast<Bytef *>(buffer);
        stream_->avail_out = sizeof buffer;
        const int result = inflate(stream_.get(), Z_NO_FLUSH);
        if (result == Z_BUF_ERROR)
            break; // It wants the next piece.
        if (result != Z_OK && result != Z_STREAM_END)
            return std::nullopt;
        plain.append(buffer, qsizetype(sizeof buffer - stream_->avail_out));
        isComplete_ = result == Z_STREAM_END;
    }
    return plain;
}

}
