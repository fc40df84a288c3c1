#pragma once

#include "base/clock.h"
#include "services/content/magazine_service.h"

struct MagazineDownloadDelegate {
    virtual ~MagazineDownloadDelegate() = default;
    virtual void setProgress(double /*share*/) {}
    virtual void downloadFailed() {} // Nothing of the issue is left on the device.
    virtual void downloadFinished() {} // It is ready to be read.
};

// Fetches an issue's archive and has a worker install it. Its end stops the transfer, but not an unpacking.
class MagazineDownloader : public Object {
public:
    MagazineDownloader(const Magazine &issue, Weak<MagazineDownloadDelegate> delegate);
    ~MagazineDownloader() override;

    void startDownloading();
    void stopDownloading();

private:
    void archiveDidArrive(const net::Response &response);
    void finish(bool isInstalled);

    const Magazine issue_;
    const Weak<MagazineDownloadDelegate> delegate_;
    const QString archive_;
    net::Pending transfer_;
    Timer progressTimer_;
};
