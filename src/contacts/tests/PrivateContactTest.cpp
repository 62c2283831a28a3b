#include "PrivateContactEditor.h"

#include "SignedInUser.h"

#include <QImage>
#include <QTemporaryDir>

using service::Fault;

namespace {

const QByteArray notesRoute = "/api/v1/users/{id}/private-contact-details";
const QByteArray photosRoute = "/api/v1/media/{kind}";

class PrivateContactTest : public testing::Test {
protected:
    PrivateContactTest() {
        service::PrivateNotes notes{.id = service::relationId(nora.service.id("nora"), hana)};
        notes.nickname = "Han";
        notes.tags = {"Club"};
        nora.service.world.notes.add(notes);
        await(editor->load());
    }
    QUrl photo(const QString& name, const QSize& size) {
        QImage picture(size, QImage::Format_RGB32);
        picture.fill(Qt::darkGreen);
        picture.save(folder.filePath(name));
        return QUrl::fromLocalFile(folder.filePath(name));
    }
    QJsonObject lastChange() {
        const auto changes = nora.service.server.requests("PATCH", notesRoute);
        return changes.empty() ? QJsonObject() : changes.back().json();
    }

    QTemporaryDir folder;
    SignedInUser nora;
    const QString hana = nora.service.id("hana");
    std::shared_ptr<PrivateContactEditor> editor =
        makeSharedDeletedLater<PrivateContactEditor>(nora.session(), hana);
};

} // namespace

TEST(PrivateContactDetailsTest, CountsCharactersAndNotCodeUnits) {
    const QString face = QStringLiteral("😀");
    EXPECT_FALSE(PrivateContactDetails{.nickname = " " + face.repeated(100) + " "}.validation());
    const auto tooLong =
        PrivateContactDetails{.nickname = face.repeated(101), .phoneNumbers = {QString(51, '1')}};
    EXPECT_EQ(tooLong.validation(), "Use up to 100 characters for the nickname.");
    EXPECT_EQ(PrivateContactDetails{.phoneNumbers = {QString(51, '1')}}.validation(),
              "Use up to 50 characters per phone number.");
    EXPECT_TRUE(PrivateContactDetails{.tags = {QString(101, 't')}}.validation());
    EXPECT_TRUE(PrivateContactDetails{.notes = QString(10001, ' ')}.validation()) << "Spaces count in notes.";
}

TEST_F(PrivateContactTest, SendsOnlyChangedFields) {
    EXPECT_FALSE(editor->canSave);
    editor->writeTags({"Club", " "});
    EXPECT_FALSE(editor->canSave) << "An empty entry is no change.";
    editor->writeNickname(" ");
    EXPECT_TRUE(await(editor->save()));
    EXPECT_EQ(lastChange(), (QJsonObject{{"nickname", QJsonValue()}}));
    EXPECT_TRUE(editor->savedNickname);
    editor->writeNotes(" as written ");
    EXPECT_TRUE(await(editor->save()));
    EXPECT_EQ(lastChange(), (QJsonObject{{"notes", " as written "}}));
    EXPECT_FALSE(editor->savedNickname);
}

TEST_F(PrivateContactTest, SendsFieldsAgainIfTheResponseWasLost) {
    editor->writeNickname("Hanni");
    nora.service.server.fault("PATCH", notesRoute, {.kind = Fault::handledThenCut, .times = 1});
    EXPECT_FALSE(await(editor->save()));
    EXPECT_NE(editor->message, "");
    editor->writeNickname("Han");
    EXPECT_TRUE(editor->canSave);
    EXPECT_TRUE(await(editor->save()));
    EXPECT_EQ(lastChange(), (QJsonObject{{"nickname", "Han"}}));
    EXPECT_EQ(nora.service.world.notes.find(service::relationId(nora.service.id("nora"), hana))->nickname,
              "Han");
}

TEST_F(PrivateContactTest, KeepsUploadedPhotosIfTheNextUploadFails) {
    await(editor->add({photo("a.png", {3000, 1500}), photo("b.png", {40, 60})}));
    ASSERT_EQ(editor->space(), 18);
    EXPECT_EQ(QImage::fromData(editor->additions.value()[0].jpeg).size(), QSize(2048, 1024));
    // The upload of the second photo fails.
    auto& server = nora.service.server;
    server.fault("POST", photosRoute, {.kind = Fault::held});
    editor->startSaving();
    EVENTUALLY(server.requests("POST", photosRoute).size() == 1);
    server.removeFault("POST", photosRoute);
    server.fault("POST", photosRoute, {.kind = Fault::refused, .status = 503});
    EVENTUALLY(!editor->busy);
    EXPECT_EQ(editor->additions.value().size(), 1u);
    server.removeFault("POST", photosRoute);
    EXPECT_TRUE(await(editor->save()));
    EXPECT_TRUE(editor->additions.value().empty());
    ASSERT_EQ(editor->original.value()->photoMediaIds.size(), 2u);
    const auto last = editor->original.value()->photoMediaIds[1];
    EXPECT_EQ(QImage::fromData(await(editor->photo(last))).size(), QSize(40, 60));
    editor->removePhoto(last.toString());
    EXPECT_TRUE(await(editor->save()));
    EXPECT_EQ(lastChange()["photo_media_ids"].toArray().size(), 1);
}

TEST_F(PrivateContactTest, LimitsTheNumberOfPhotos) {
    const auto good = photo("a.png", {4, 4});
    await(editor->add(QList<QUrl>(21, good)));
    EXPECT_EQ(editor->message, "Choose up to 20 photos.");
    EXPECT_EQ(editor->space(), 20);
    await(editor->add({good, QUrl::fromLocalFile(folder.filePath("none.png")), good}));
    EXPECT_EQ(editor->message, "Choose a readable image.");
    EXPECT_EQ(editor->space(), 19);
    EXPECT_FALSE(editor->busy);
}
