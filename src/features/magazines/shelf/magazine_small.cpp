/*
 * Runs one tile of the shelf through its states. Setting an issue starts as Unknown and asks a
 * worker whether the files are there, which gives Ready or Absent. Absent shows the button, a
 * press starts a MagazineDownloader, and its calls back move the bar and end in Ready or Absent
 * again.
 */
#include "features/magazines/shelf/magazine_small.h"

#include "features/magazines/files/issue_files.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"

VLProgressView::VLProgressView(QRectF frame)
    : ImageView(frame, "bigCircle")
    , progressImage_(make<ui::ImageView>(QRectF(0, 0, 7, frame.height()), "smallCircle"))
{
    add(progressImage_);
}

// The bar keeps 6 points free: at a width of 100, a share of 0.5 gives 47. Shares outside 0 to 1
// are clamped.
void VLProgressView::setProgress(double share)
{
    progressImage_->setWidth(std::clamp(share, 0.0, 1.0) * (width() - 6));
}

MagazineSmall::MagazineSmall(const Magazine &issue)
    : Control({ QPointF(), Size })
{
    setBackground(Palette::pale);
    setShadow({ .offset = { 0, 1 }, .opacity = 0.25 });
    add(issueCover_);
    add(downloadButton_).setImage("MdlBtn");
    downloadButton_->on(ui::Tapped, { this, &MagazineSmall::downloadButtonPressed });
    add(progressBar_);
    setIssueInfo(issue);
}

void MagazineSmall::setIssueInfoDict(const Value &issue)
{
    setIssueInfo({ .maz_name = issue["maz_name"].text(),
        .cover_url = issue["cover_url"].text(),
        .zip_url = issue["zip_url"].text(),
        .publish_date = issue["publish_date"].text() });
}

void MagazineSmall::setIssueInfo(const Magazine &issue)
{
    issue_ = issue;
    downloader_ = nullptr;
    setStatus(Status::Unknown);

    issueCover_->setImageURL(issue_.cover_url);
    const QString date = issue_.publish_date;
    const auto didLook = [this, date](bool isThere) {
        // The tile may stand for another issue by the time the worker answers, and a late answer
        // must not set that issue's status.
        if (date == issue_.publish_date)
            setStatus(isThere ? Status::Ready : Status::Absent);
    };
    inBackground([date] { return IssueFiles::isOnDevice(date); }, { this, didLook });
}

// Unknown and Ready hide both the button and the bar.
void MagazineSmall::setStatus(Status status)
{
    status_ = status;
    downloadButton_->setHidden(status != Status::Absent);
    progressBar_->setHidden(status != Status::Downloading);
}

void MagazineSmall::downloadButtonPressed()
{
    setStatus(Status::Downloading);
    // Clears what an earlier, failed attempt left on the bar.
    setProgress(0);
    downloader_ = make<MagazineDownloader>(issue_, this);
    downloader_->startDownloading();
}

void MagazineSmall::downloadFailed()
{
    setStatus(Status::Absent);
    VLToast::showToast("下载失败，请稍后重试");
}
