#include "ArtifactViewer.h"
#include "APIRequest.h"
#include "Chat.h"
#include "ChatEvent.h"
#include "ChatHistory.h"
#include "Inbox.h"
#include "Json.h"
#include "NetworkError.h"
#include "StoreTest.h"

namespace {

QJsonObject action(const QString& id = "1", const QJsonValue& data = QJsonObject{{"soup", 2}}) {
    return {
        {"channel", "vyn-artifact-v1"}, {"kind", "action"}, {"id", id}, {"action", "Order"}, {"data", data}};
}

/// A page that Atlas, an agent of Nora's, has built for their chat.
class ArtifactViewerTest : public StoreTest {
protected:
    ArtifactViewerTest() {
        nora.service.agents.answer = [](const auto&, const auto&) { return QString(); };
        await(store->inbox.load({}));
        conversation = open(chat);
    }

    QString add(const QString& title) {
        return nora.service.world.artifacts
            .add({.id = service::newId(),
                  .chat = chat,
                  .author = atlas.id,
                  .title = title,
                  .html = "<p>" + title + "</p>",
                  .created = nora.service.world.stamp()})
            .id;
    }
    service::Artifact& page() { return nora.service.world.artifacts.edit(lunch); }
    void tell(const QString& type, const QJsonObject& payload) {
        nora.service.hub.notifyChat(*nora.service.world.chats.find(chat), type, payload);
    }
    std::shared_ptr<ArtifactViewer> view(const QString& id) {
        const auto viewer = makeSharedDeletedLater<ArtifactViewer>(ArtifactLink{QUuid(id), "View artifact"},
                                                                   conversation, scope);
        QObject::connect(viewer.get(), &ArtifactViewer::replied, &receiver,
                         [this](const QJsonObject& packet) { replies.append(packet); });
        return viewer;
    }
    std::shared_ptr<ArtifactViewer> loaded() {
        const auto viewer = view(lunch);
        EVENTUALLY(viewer->loaded);
        return viewer;
    }
    /// Submits the pending action, but neither the response nor the chat's history can be received.
    void submitDuringAnOutage(ArtifactViewer& viewer, bool saved = true) {
        using service::Fault;
        server().fault("POST", messagesRoute, {.kind = saved ? Fault::handledThenCut : Fault::refused});
        server().fault("GET", messagesRoute, {.kind = Fault::refused});
        viewer.submit();
        EVENTUALLY(!viewer.error.value().isEmpty() && !viewer.sending);
        server().removeFault("POST", messagesRoute);
        server().removeFault("GET", messagesRoute);
    }
    QJsonObject reply() { return replies.isEmpty() ? QJsonObject() : replies.takeLast(); }
    /// The number of actions in the chat.
    size_t posted() {
        return size_t(std::ranges::count_if(nora.service.world.messages, [](const auto& entry) {
            return entry.second.metadata.contains("artifact_action");
        }));
    }

    const service::Account& atlas = nora.service.agent("Atlas", "nora");
    const QString chat = nora.service.direct("nora", "atlas");
    const QString lunch = add("Lunch");
    std::shared_ptr<Conversation> conversation;
    QList<QJsonObject> replies;
    QObject receiver;
    TaskScope scope;
};

} // namespace

TEST(ArtifactSubmissionTest, AcceptsOnlyCompleteActions) {
    const auto changed = [](const QString& key, const QJsonValue& value) {
        auto message = action();
        message[key] = value;
        return ArtifactSubmission::from(message);
    };
    EXPECT_FALSE(changed("channel", "vyn-artifact-v2"));
    EXPECT_FALSE(changed("kind", "Action"));
    EXPECT_FALSE(changed("id", ""));
    EXPECT_FALSE(changed("id", 7));
    EXPECT_FALSE(changed("action", " \n"));
    EXPECT_FALSE(changed("data", QJsonValue::Undefined));
    EXPECT_TRUE(changed("id", " "));
    EXPECT_EQ(changed("action", " Order ")->name, " Order ");
    EXPECT_EQ(changed("data", QJsonValue())->details(), "null");
    EXPECT_EQ(changed("data", "Leek")->details(), "\"Leek\"");
    EXPECT_EQ(changed("data", QJsonArray{1})->details(), "[\n    1\n]");
}

TEST(ChatArtifactTest, SendsActionsAsMessages) {
    const ChatArtifact artifact{.id = QUuid("6F1C1E2A-0D55-4C5B-9A0E-3B7E5D0F4A11"),
                                .conversationId = "c1",
                                .title = "Lunch",
                                .revision = 3,
                                .runtimeHtml = "x"};
    const auto submission = *ArtifactSubmission::from(action("1", QJsonArray{1, "a"}));
    Chat chat{.conversationId = "c1", .type = "group"};
    const auto request = artifact.submission(submission, chat);
    EXPECT_EQ(request.path, "/conversations/c1/messages");
    EXPECT_EQ(
        parseJson(*request.body).toObject(),
        (QJsonObject{{"request_id", submission.requestID},
                     {"artifact_action", QJsonObject{{"artifact_id", "6f1c1e2a-0d55-4c5b-9a0e-3b7e5d0f4a11"},
                                                     {"revision", 3},
                                                     {"action", "Order"},
                                                     {"data", QJsonArray{1, "a"}}}}}));
    EXPECT_EQ(submission.requestID, submission.requestID.toUpper());

    chat.type = "session";
    EXPECT_EQ(artifact.submission(submission, chat).path, "/vyn/conversations/c1/chat");
    chat.conversationId = "c2";
    EXPECT_THROW(artifact.submission(submission, chat), NetworkError);
}

TEST_F(ArtifactViewerTest, LoadsThePageAndTheTitlesOfOtherArtifacts) {
    const auto trains = add("Trains");
    const auto viewer = loaded();
    EXPECT_EQ(viewer->title, "Lunch");
    EXPECT_EQ(viewer->choices.value().size(), 2);
    EXPECT_EQ(viewer->choices.value()[viewer->choice], "Lunch");

    viewer->receive(action());
    viewer->choose(1 - viewer->choice);
    EXPECT_EQ(reply()["error"], "Cancelled");
    EXPECT_EQ(viewer->title, "Trains");
    EXPECT_FALSE(viewer->loaded);
    EVENTUALLY(viewer->loaded);
    EXPECT_EQ(viewer->link.id, QUuid(trains));
}

TEST_F(ArtifactViewerTest, AnotherArtifactCanBeSelectedAfterAFailure) {
    add("Trains");
    const auto viewer = loaded();
    const int lunch = viewer->choice;
    server().fault("GET", "/api/v1/conversations/{id}/artifacts/{artifact}",
                   {.kind = service::Fault::refused, .status = 503, .times = 1});
    viewer->choose(1 - lunch);
    EXPECT_EQ(viewer->choice, 1 - lunch);
    EVENTUALLY(!viewer->error.value().isEmpty());
    EXPECT_EQ(viewer->choice, 1 - lunch);
    viewer->choose(lunch);
    EVENTUALLY(viewer->loaded);
    EXPECT_EQ(viewer->title, "Lunch");
}

TEST_F(ArtifactViewerTest, ShowsWhyAPageCannotBeLoadedAndRetries) {
    page().revision = 0;
    const auto viewer = view(lunch);
    EVENTUALLY(viewer->error == "Unexpected response. Try again.");
    // Only the person can retry.
    viewer->checkForUpdate();
    EXPECT_FALSE(viewer->error.value().isEmpty());
    page().revision = 1;
    viewer->reload();
    EVENTUALLY(viewer->loaded);

    const auto gone = view(service::newId());
    EVENTUALLY(gone->error == "This is no longer available to your account.");
    EXPECT_FALSE(gone->invalidated);
}

TEST_F(ArtifactViewerTest, NoticesNewVersionsAndTheDeletionOfTheArtifact) {
    connect();
    const auto viewer = loaded();
    page().revision = 2;
    tell("artifact.updated", {{"artifact_id", lunch}});
    EVENTUALLY(viewer->hasUpdate);
    viewer->reload();
    EXPECT_FALSE(viewer->hasUpdate);
    EVENTUALLY(viewer->loaded);
    EXPECT_EQ(viewer->document.value()->revision, 2);

    server().fault("GET", "/api/v1/conversations/{id}/artifacts/{artifact}",
                   {.kind = service::Fault::refused, .status = 503, .times = 1});
    viewer->checkForUpdate();
    EVENTUALLY(requests("/api/v1/conversations/{id}/artifacts/{artifact}") == 4);
    nora.service.world.artifacts.remove(lunch);
    tell("artifact.updated", {{"artifact_id", lunch}});
    EVENTUALLY(viewer->invalidated);
    EXPECT_EQ(viewer->error, "This result is no longer available.");
    EXPECT_FALSE(viewer->loaded);
}

TEST_F(ArtifactViewerTest, EndsWithItsChatOrOnRequestOfThePage) {
    const auto first = loaded();
    first->receive(QJsonObject{{"channel", "vyn-artifact-v1"}, {"kind", "invalidated"}});
    EXPECT_TRUE(first->invalidated);
    first->receive(action());
    EXPECT_FALSE(first->reviewing);
    EXPECT_TRUE(replies.isEmpty());

    const auto second = loaded();
    const auto cleared = [&](qint64 through) {
        second->receive(ChatEvent(
            "inbox.updated",
            {{"payload", QJsonObject{{"conversation_id", chat}, {"history_cleared_seq", through}}}}));
    };
    cleared(0);
    EXPECT_FALSE(second->invalidated);
    conversation->reset(Conversation::Reset::cleared);
    EXPECT_TRUE(second->invalidated);
}

TEST_F(ArtifactViewerTest, SendsOneActionAtATimeAfterConfirmation) {
    const auto viewer = loaded();
    viewer->receive(action("1", QString::fromUtf8("a\u202Eb")));
    EXPECT_EQ(viewer->question, "Send “Order” in Atlas?");
    EXPECT_EQ(viewer->audience, "These details will be saved in this chat.");
    EXPECT_EQ(viewer->details.value(), QStringList("\"a\\u202eb\""));
    viewer->receive(action("2"));
    EXPECT_EQ(reply(), (QJsonObject{{"channel", "vyn-artifact-v1"},
                                    {"kind", "receipt"},
                                    {"id", "2"},
                                    {"error", "Review the pending action first."}}));
    EXPECT_EQ(posted(), 0u);

    viewer->submit();
    // Cancelling has no effect after the submission, even if both clicks come together.
    viewer->cancel();
    EVENTUALLY(!viewer->reviewing);
    const auto receipt = reply();
    EXPECT_EQ(receipt["id"], "1");
    EXPECT_FALSE(receipt.contains("error"));
    const auto message = receipt["receipt"]["message_id"].toString();
    EVENTUALLY(conversation->history.loaded().message(message));
    EXPECT_EQ(posted(), 1u);
}

TEST_F(ArtifactViewerTest, ShowsLongDetailsInPieces) {
    const auto viewer = loaded();
    const auto longest = [&] {
        const auto& pieces = viewer->details.value();
        return std::ranges::max(pieces, {}, &QString::size).size();
    };
    viewer->receive(action("1", QString(50000, 'x')));
    EXPECT_EQ(viewer->details.value().join(QString()), '"' + QString(50000, 'x') + '"');
    EXPECT_EQ(longest(), 20000);
    viewer->cancel();

    QJsonArray lines;
    for (int line = 0; line < 5000; ++line)
        lines.append("Word");
    viewer->receive(action("2", lines));
    EXPECT_EQ(viewer->details.value().join('\n'), ArtifactSubmission::from(action("2", lines))->details());
    EXPECT_LE(longest(), 20000);
}

TEST_F(ArtifactViewerTest, FindsASavedActionWhoseResponseWasLost) {
    const auto viewer = loaded();
    viewer->receive(action());
    server().fault("POST", messagesRoute, {.kind = service::Fault::handledThenCut});
    viewer->submit();
    EVENTUALLY(!viewer->sending);
    EXPECT_EQ(viewer->error, "");
    EXPECT_FALSE(viewer->reviewing);
    EXPECT_EQ(QJsonValue(reply())["receipt"]["message_id"], nora.service.chats.history(chat).back()->id);
    EXPECT_EQ(posted(), 1u);
}

TEST_F(ArtifactViewerTest, RetriesWithTheSameRequestId) {
    const auto viewer = loaded();
    viewer->receive(action());
    submitDuringAnOutage(*viewer);
    EXPECT_TRUE(viewer->reviewing);
    EXPECT_TRUE(replies.isEmpty());
    viewer->submit();
    EVENTUALLY(!viewer->reviewing);
    EXPECT_TRUE(reply().contains("receipt"));
    EXPECT_EQ(posted(), 1u);
}

TEST_F(ArtifactViewerTest, DoesNotCancelASavedAction) {
    const auto viewer = loaded();
    for (const bool saved : {true, false}) {
        viewer->receive(action());
        submitDuringAnOutage(*viewer, saved);
        viewer->cancel();
        EVENTUALLY(!viewer->reviewing);
        EXPECT_EQ(reply().contains("receipt"), saved);
        EXPECT_EQ(viewer->error, "");
    }
}

TEST_F(ArtifactViewerTest, DoesNotCancelAnActionThatMayHaveBeenSaved) {
    const auto viewer = loaded();
    viewer->receive(action());
    submitDuringAnOutage(*viewer);

    server().fault("GET", messagesRoute, {.kind = service::Fault::refused});
    viewer->cancel();
    EVENTUALLY(viewer->error == "This may not have been sent yet.");
    EXPECT_TRUE(viewer->reviewing);
    EXPECT_TRUE(replies.isEmpty());

    // The id of the request can also be part of the message's metadata.
    auto& sent = nora.service.world.messages.edit(nora.service.chats.history(chat).back()->id);
    sent.metadata["request_id"] = *std::exchange(sent.requestId, std::nullopt);
    server().removeFault("GET", messagesRoute);
    viewer->cancel();
    EVENTUALLY(!viewer->reviewing);
    EXPECT_TRUE(reply().contains("receipt"));
    EXPECT_EQ(posted(), 1u);
}

TEST_F(ArtifactViewerTest, FinishesSendingAfterTheWindowHasClosed) {
    auto viewer = loaded();
    viewer->receive(action());
    server().fault("POST", messagesRoute, {.kind = service::Fault::held});
    viewer->submit();
    EVENTUALLY(requests("/api/v1/conversations/{id}/artifacts") > 0 && viewer->sending);
    viewer->choose(0);
    viewer->cancel();
    EXPECT_TRUE(viewer->reviewing);
    viewer->invalidate();
    viewer.reset();
    server().removeFault("POST", messagesRoute);
    EVENTUALLY(posted() == 1);
    EXPECT_TRUE(replies.isEmpty());
}
