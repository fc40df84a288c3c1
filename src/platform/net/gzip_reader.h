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

    std::optional<QByteArray> unpack(const QByteArray &piece); // None if the stream is broken.
    bool isComplete() const { return isComplete_; }

private:
    const std::unique_ptr<z_stream_s> stream_;
    bool isComplete_ = false;
};

}
