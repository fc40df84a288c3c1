/*
 * Downloads an issue's archive to a file with a fresh name, then has a background worker install
 * it. A timer passes the progress on until finish() or stopDownloading() ends it. Success and
 * failure both reach the delegate through finish(), while stopDownloading() tells it nothing.
 */
#include "features/magazines/files/magazine_downloader.h"

#include "base/debug.h"
#include "base/files.h"
#include "core/images/web_image_engine.h"
#include "features/magazines/files/issue_files.h"

#include <QFile>
#include <QUuid>

static constexpr qint64 LargestArchive = 512 << 20;

MagazineDownloader::MagazineDownloader(const Magazine &issue, Weak<MagazineDownloadDelegate> delegate)
    : issue_(issue)
    , delegate_(std::move(delegate))
    , archive_(Files::unfinished() + '/' + QUuid::createUuid().toString(QUuid::Id128) + ".zip")
{
    progressTimer_.setRunsWhileDragging(true);
}

MagazineDownloader::~MagazineDownloader()
{
    stopDownloading();
}

void MagazineDownloader::startDownloading()
{
    debugLine("开始下载:" + issue_.zip_url);
    // An issue without a folder fails by way of a zero delay, so the delegate hears of it after
    // this method has returned.
    if (IssueFiles::folderOf(issue_.publish_date).isNull())
        return after(0, { this, [this] { finish(false); } });

    const auto progress = std::make_shared<net::Progress>();
    transfer_ = net::send({ .url = VLWebImageEngine::cleanUrl(issue_.zip_url),
                              .saveTo = archive_,
                              .largestFile = LargestArchive,
                              .isRead = true,
                              .progress = progress },
        { this, &MagazineDownloader::archiveDidArrive });
    progressTimer_.every(0.1, { this, [this, progress] { delegate_->setProgress(*progress); } });
}

void MagazineDownloader::stopDownloading()
{
    progressTimer_.stop();
    // The exchange empties transfer_, so a second call, as from the destructor, does not ask for
    // the removal again.
    if (std::exchange(transfer_, {}))
        Files::removeLater(archive_);
}

void MagazineDownloader::archiveDidArrive(const net::Response &response)
{
    // The worker gets copies and never touches this object, which may be gone before the unpacking
    // ends. The archive is deleted whether or not it could be installed.
    const auto install = [issue = issue_, archive = archive_, isWhole = response.isOk()] {
        const bool isInstalled = isWhole && IssueFiles::install(issue, archive);
        QFile::remove(archive);
        return isInstalled;
    };
    inBackground(install, { this, &MagazineDownloader::finish });
}

void MagazineDownloader::finish(bool isInstalled)
{
    progressTimer_.stop();
    debugLine(isInstalled ? "下载完成 " + issue_.zip_url : "下载失败");
    if (isInstalled)
        delegate_->downloadFinished();
    else
        delegate_->downloadFailed();
}
