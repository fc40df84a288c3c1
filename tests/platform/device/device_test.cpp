#include "base/clock.h"
#include "base/configuration.h"
#include "base/files.h"
#include "base/notices.h"
#include "base/user_defaults.h"
#include "device/apps.h"
#include "device/keychain.h"
#include "device/photos.h"
#include "device/profile.h"
#include "device/stand_ins.h"
#include "support/waiting.h"

#include <QDir>
#include <QDirIterator>
#include <gmock/gmock.h>

namespace {

using namespace device;
using graphics::Image;

// What `ask` tells its callback, which must not run at once.
template <class Answer, class Argument = const Answer &>
Answer answerOf(const auto &ask)
{
    // If no answer comes in time the expectation fails and a default Answer is returned, so the
    // caller still has a value to compare.
    std::optional<Answer> answer;
    const auto owner = make<Object>();
    ask(Action<Argument>(owner.get(), [&](Argument given) { answer = given; }));
    EXPECT_FALSE(answer.has_value());
    EXPECT_TRUE(eventually([&] { return answer.has_value(); }));
    return answer.value_or(Answer());
}

TEST(Profile, keepsItsNumberFromRunToRun)
{
    UserDefaults::set("device_number", "made earlier");
    EXPECT_EQ(profile().number, "made earlier");
}

TEST(Profile, makesANumberAtTheFirstStart)
{
    EXPECT_FALSE(profile().number.isEmpty());
    EXPECT_EQ(UserDefaults::value("device_number"), profile().number);
}

TEST(Keychain, withoutAStoreSecretsLastButReachNoFile)
{
    const auto load = [] { return answerOf<Value>([](auto loaded) { Keychain::load("login", loaded); }); };
    EXPECT_TRUE(load().isAbsent());
    Keychain::save("login", Value::dictionary({ { "password", "sesame" } }));
    EXPECT_EQ(load()["password"], "sesame");

    UserDefaults::flush();
    // The search starts one folder above the documents, after a flush, so that settings still
    // waiting to be written are looked through as well.
    for (QDirIterator files(Files::documents() + "/..", QDir::Files, QDirIterator::Subdirectories); files.hasNext();)
        EXPECT_FALSE(Files::read(files.next()).contains("sesame"));

    // Saving an absent value removes the entry.
    Keychain::save("login", {});
    EXPECT_TRUE(load().isAbsent());
}

TEST(Apps, onlyKnownSchemesOpen)
{
    StandIns::install("Wallet");
    const QStringList known = { "HTTPS://shop.invalid/", "mailto:help@shop.invalid", "wallet://pay?id=1", "tel:1" };
    for (const QString &link : known)
        EXPECT_TRUE(canOpen(link) && open(link)) << link.toStdString();
    for (const QString link : { "chat://hello", "file:///etc/passwd", "wallet", "-wallet://x", "" })
        EXPECT_FALSE(canOpen(link) || open(link)) << link.toStdString();
    EXPECT_EQ(StandIns::record(), known);
}

TEST(Apps, aListedProgramGetsTheLinkAsOneArgument)
{
    // The space in the path needs the quotes in the command line. The script prints a bar after
    // each argument, so two bars show that the link, with its space, semicolon and $(id), arrived
    // whole and unexpanded.
    const QString script = Files::temporary() + "/chat app";
    Files::write(script, R"(printf '%s|' "$@" > "$0.heard")");
    const Value programs = Value::dictionary({ { "chat", "sh \"" + script + "\" --link" }, { "gone", "/no/program" } });
    Configuration::overlay(Value::dictionary({ { "device", Value::dictionary({ { "programs", programs } }) } }));

    EXPECT_TRUE(open(QString("chat://a b;$(id)")));
    EXPECT_TRUE(eventually([&] { return Files::read(script + ".heard") == "--link|chat://a b;$(id)|"; }));
    EXPECT_FALSE(open(QString("gone://x")));
}

TEST(Apps, aCallShowsItsNumber)
{
    QStringList numbers;
    const auto owner = make<Object>();
    observe(StandIns::willDial, { owner.get(), [&](const Value &number) { numbers << number.text(); } });
    open(QString("tel://400-100"));
    // Percent codes are decoded before the number is shown: %2B is a plus and %20 a space.
    open(QString("tel:%2B86%20100"));
    EXPECT_EQ(numbers, QStringList({ "400-100", "+86 100" }));
}

TEST(Photos, anOfferServesOnePermittedPick)
{
    const auto pick
        = [](PhotoSource source) { return bool(answerOf<Image>([&](auto picked) { pickPhoto(source, picked); })); };
    // The offer outlasts both refused picks, is used up by the camera's pick and is gone for the
    // last one. The camera works although photos are still forbidden, as that permission covers
    // the library.
    StandIns::offerPhoto(Image::solid(Qt::red));
    StandIns::allowPhotos(false);
    EXPECT_FALSE(pick(PhotoSource::Library));
    EXPECT_FALSE(hasPhotos(PhotoSource::Camera) || pick(PhotoSource::Camera));

    StandIns::connectCamera(true);
    EXPECT_TRUE(pick(PhotoSource::Camera));
    EXPECT_FALSE(pick(PhotoSource::Camera));
}

TEST(Photos, aFileThatIsNoPictureIsNamed)
{
    QStringList names;
    const auto owner = make<Object>();
    observe(StandIns::couldNotRead, { owner.get(), [&](const Value &name) { names << name.text(); } });
    const auto widthOf = [](const QByteArray &bytes) {
        const QString path = Files::documents() + "/picked.jpg";
        Files::write(path, bytes);
        StandIns::offerPhotoFile(path);
        return answerOf<Image>([](auto picked) { pickPhoto(PhotoSource::Library, picked); }).size().width();
    };
    // A picture 8192 wide comes back 4096 wide. Without its last 20 bytes the same file gives an
    // empty image, hence width 0 and a notice with the file's name.
    const QByteArray wide = Image(QImage(8192, 2, QImage::Format_Grayscale8)).jpeg(0.5);
    EXPECT_EQ(widthOf(wide), 4096);
    EXPECT_TRUE(names.isEmpty());
    EXPECT_EQ(widthOf(wide.chopped(20)), 0);
    EXPECT_EQ(names, QStringList { "picked.jpg" });
}

TEST(Photos, savingAddsAFileIfItMay)
{
    const auto save
        = [](const Image &image) { return answerOf<bool, bool>([&](auto saved) { savePhoto(image, saved); }); };
    // With the clock held, both saves happen at the same moment, so file names made from the time
    // alone would collide and leave one file instead of two.
    Clock::hold();
    const Image red = Image::solid(Qt::red);
    EXPECT_TRUE(save(red) && save(red));
    EXPECT_FALSE(save({}));
    StandIns::allowPhotos(false);
    EXPECT_FALSE(save(red));

    const QFileInfoList files = QDir(Files::documents() + "/Pictures").entryInfoList(QDir::Files);
    ASSERT_EQ(files.size(), 2);
    EXPECT_EQ(QImage(files[0].filePath()).pixelColor(0, 0), Qt::red);
}

}
