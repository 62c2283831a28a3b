#include "Invitation.h"
#include "LinkDestination.h"
#include "NetworkError.h"
#include "QRCode.h"
#include "SignedInUser.h"

#include <QPainter>
#include <QScopeGuard>
#include <QTemporaryDir>

namespace {

const QString token(22, 'a');

/// A picture with the QR codes of these texts side by side.
QImage pictureOf(const QStringList& texts) {
    QImage picture(1000 * int(texts.size()), 1000, QImage::Format_RGB32);
    picture.fill(Qt::white);
    QPainter painter(&picture);
    for (int place = 0; place < texts.size(); ++place)
        painter.drawImage(QRect(1000 * place + 100, 100, 800, 800), qrCode(texts[place]));
    return picture;
}

} // namespace

TEST(InvitationTest, AcceptsOnlyCompleteLinks) {
    const TestService service;
    const auto web = "https://" + Hosts::current().web;
    const auto www = "https://www." + Hosts::current().web;
    const Invitation contact{Invitation::Kind::contact, token};
    const Invitation group{Invitation::Kind::group, "7"};
    for (const auto& text : {web + "/invite/" + token, " " + www + "/invite/" + token + "/\n",
                             "vynos://invite/" + token, contact.address()})
        EXPECT_EQ(Invitation::of(text), contact) << text.toStdString();
    for (const auto& text : {web + "/join/7", QStringLiteral("vynos://join/7/"), group.address()})
        EXPECT_EQ(Invitation::of(text), group) << text.toStdString();
    EXPECT_TRUE(Invitation::of("vynos://join/" + QString(128, 'x')));
    for (const auto& text :
         {web + "/invite/" + token + "a", web + "/invite/a", "vynos://join/" + QString(129, 'x'),
          "See " + web + "/join/7", web + "/join/7//", web + "/join/7?a=b", web + "/join/7#a",
          web + "/join/a.b", web + "/join/%37", QString(web).replace("https", "http") + "/join/7",
          QString(web).replace("https", "HTTPS") + "/join/7", QStringLiteral("https://join.example/join/7"),
          QStringLiteral("vynos://join/é"), QString()})
        EXPECT_FALSE(Invitation::of(text)) << text.toStdString();
}

TEST(InvitationTest, ReadsAPictureWithExactlyOneCode) {
    const TestService service;
    const Invitation group{Invitation::Kind::group, "7"};
    EXPECT_EQ(await(Invitation::scan(pictureOf({group.address()}))), group);
    EXPECT_THROW(await(Invitation::scan(pictureOf({group.address(), "vynos://join/8"}))), NetworkError);
    EXPECT_THROW(await(Invitation::scan(pictureOf({"vynos://login/7"}))), NetworkError);
    EXPECT_THROW(await(Invitation::scan(QImage())), NetworkError);

    const QTemporaryDir folder;
    const auto photo = folder.filePath("code.png");
    pictureOf({group.address()}).scaled(5000, 5000).save(photo);
    EXPECT_EQ(await(Invitation::scan(photo)), group);
    EXPECT_THROW(await(Invitation::scan(folder.filePath("none.png"))), Failure);
}

TEST(InvitationTest, ReportsTheOutcome) {
    SignedInUser nora;
    using enum Invitation::Result::Outcome;
    const QByteArray route = "/api/v1/conversations/join/{code}";
    const auto answer = [&](const char* body) {
        nora.service.server.fault("POST", route,
                                  {.kind = service::Fault::refused, .status = 200, .body = body, .times = 1});
        return await(Invitation::accept({Invitation::Kind::group, "7"}, nora.session()));
    };
    EXPECT_EQ(answer(R"({"conversation_id": "c", "joined": true, "requested": false})"),
              (Invitation::Result{joined, "c"}));
    EXPECT_EQ(answer(R"({"conversation_id": "", "joined": true, "requested": true})").outcome, requested);
    EXPECT_THROW(answer(R"({"conversation_id": "c", "joined": false, "requested": false})"), NetworkError);
    EXPECT_THROW(await(Invitation::accept({Invitation::Kind::group, "7"}, nora.session())), Failure);
}

TEST(LinkDestinationTest, IgnoresWwwInTheHost) {
    const TestService service;
    const auto hosts = qScopeGuard([before = Hosts::current()] { Hosts::current() = before; });
    Hosts::current().web = "www.vyn.example";
    for (const auto* const host : {"https://vyn.example", "https://www.vyn.example"}) {
        EXPECT_TRUE(LinkDestination::of(QUrl(host + QStringLiteral("/join/7")))) << host;
        EXPECT_TRUE(LinkDestination::of(
            QUrl(host + QStringLiteral("/group/invitation/6f9619ff-8b86-d011-b42d-00cf4fc964ff"))))
            << host;
    }
    EXPECT_FALSE(LinkDestination::of(QUrl("https://www.www.vyn.example/join/7")));
}

TEST(LinkDestinationTest, RecognizesInvitations) {
    const TestService service;
    const auto web = "https://" + Hosts::current().web;
    const auto id = QStringLiteral("6f9619ff-8b86-d011-b42d-00cf4fc964ff");
    EXPECT_EQ(LinkDestination::of(web + "/join/7"),
              LinkDestination({Invitation{Invitation::Kind::group, "7"}}));
    for (const auto& link : {web + "/group/invitation/" + id, "https://www." + Hosts::current().web +
                                                                  "/group/invitation/" + id.toUpper() + "/"})
        EXPECT_EQ(LinkDestination::of(link), LinkDestination({LinkDestination::PrivateGroup{QUuid(id)}}))
            << link.toStdString();
    for (const auto& link : {web + "/Group/invitation/" + id, web + "/group/invitation/" + QString(36, 'a'),
                             web + "/group/invitation/" + id + "//", web + "/group/invitation/" + id + "?a",
                             QString(web).replace("https", "http") + "/group/invitation/" + id,
                             QString(web).replace("//", "//me@") + "/group/invitation/" + id,
                             "https://example.com/group/invitation/" + id, web + "/@river", web})
        EXPECT_FALSE(LinkDestination::of(link)) << link.toStdString();
}
