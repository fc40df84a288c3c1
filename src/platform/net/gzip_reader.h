#pragma once

#include <QByteArray>

#include <memory>
#include <optional>

struct z_stream_s;

namespace net {

// Unpacks a gzip stream piece by piece.
class GzipReader {
public:
    GzipReader();
    ~GzipReader();

    // None if the stream is broken. It stops soon after `enough` bytes: a small piece may hold gigabytes.
    std::optional<QByteArray> unpack(const QByteArray &piece, qint64 enough);
    bool isComplete() const { return isComplete_; }

private:
    const std::unique_ptr<z_stream_s> stream_;
    bool isComplete_ = false;
};

}
