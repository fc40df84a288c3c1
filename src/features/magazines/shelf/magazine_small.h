#pragma once

#include "base/value.h"
#include "core/images/image_view.h"
#include "features/magazines/files/magazine_downloader.h"
#include "ui/controls/button.h"

class VLProgressView : public ui::ImageView {
public:
    explicit VLProgressView(QRectF frame);
    void setProgress(double share);

private:
    const Ref<ui::ImageView> progressImage_;
};

// An issue as it stands on the shelf: its cover, and what it takes to get it onto the device.
class MagazineSmall : public ui::Control, public MagazineDownloadDelegate {
public:
    static constexpr QSizeF Size { 130, 173 };
    enum class Status { Unknown = -1, Absent = 0, Downloading = 1, Ready = 2 };

    explicit MagazineSmall(const Magazine &issue);

    void setIssueInfoDict(const Value &issue); // Stands for that issue from now on. Stops a download.

    const Magazine &issue() const { return issue_; }
    Status status() const { return status_; }
    ui::Image cover() const { return issueCover_->image(); }

private:
    void setIssueInfo(const Magazine &issue);
    void setStatus(Status status);
    void downloadButtonPressed();

    void setProgress(double share) override { progressBar_->setProgress(share); }
    void downloadFailed() override;
    void downloadFinished() override { setStatus(Status::Ready); }

    Magazine issue_;
    Status status_ = Status::Unknown; // Until a worker has looked.
    Ref<MagazineDownloader> downloader_;

    const Ref<VLImageView> issueCover_ = make<VLImageView>(bounds());
    const Ref<ui::Button> downloadButton_ = make<ui::Button>(QRectF(2, 60, 125, 35));
    const Ref<VLProgressView> progressBar_ = make<VLProgressView>(QRectF(15, 85, 100, 5));
};
