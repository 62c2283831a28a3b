#include "ArtifactWindow.h"
#include "ArtifactLink.h"
#include "ArtifactViewer.h"
#include "ChatStore.h"
#include "Hosts.h"
#include "Inbox.h"
#include "RecordedAnnouncements.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QScopeGuard>
#include <QTcpServer>
#include <QTcpSocket>
#include <QUdpSocket>
#include <QtTest>
#include <sanitizer/lsan_interface.h>

namespace {

/// The beginning of every page, with a function to post actions.
constexpr auto beginning = R"html(<!doctype html><meta charset="utf-8"><body style="margin: 0">
<script>
const say = (name, data) => webkit.messageHandlers.artifact.postMessage(
    { channel: "vyn-artifact-v1", kind: "action", id: name, action: name, data });
</script>)html";

/// Shows pages in the real program for pages.
class ArtifactWindowTest : public ViewTest {
protected:
    ArtifactWindowTest() {
        // Hide warnings of the Wayland display, which appear on computers without a graphics card.
        QLoggingCategory::setFilterRules("*.info=false\n*.critical=false\nqt.waylandcompositor*=false");
        await(store->inbox.load({}));
        store->select(*store->inbox.row(chat));
        conversation = store->retainedConversation(chat);
        beside = show("Item { width: 10; height: 10 }");
    }
    ~ArtifactWindowTest() override {
        part().close();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }

    ArtifactLink add(const QString& title, const QString& html) {
        const auto& page = nora.service.world.artifacts.add({.id = service::newId(),
                                                             .chat = chat,
                                                             .author = atlas.id,
                                                             .title = title,
                                                             .html = beginning + html,
                                                             .created = nora.service.world.stamp()});
        return {QUuid(page.id), title};
    }
    ArtifactWindow& part() { return store->session.get<ArtifactWindow>(); }
    QQuickWindow& shown() { return *part().shownWindow(); }
    ArtifactViewer& viewer() { return *shown().property("viewer").value<ArtifactViewer*>(); }
    void open(const ArtifactLink& link) {
        part().open(link, *conversation, *beside);
        EVENTUALLY(QTest::qWaitForWindowActive(&shown()));
        EVENTUALLY(viewer().loaded && !inside(shown().contentItem(), "Loading"));
    }
    /// Waits for an action of the page, cancels it, and returns its data.
    QJsonValue said() {
        EVENTUALLY(viewer().reviewing || viewer().invalidated);
        const auto details = viewer().details.value().join(QString());
        viewer().cancel();
        return details.isEmpty() ? QJsonValue() : parseJson(details.toUtf8());
    }
    void press(const QString& name) {
        auto* const control = inside(shown().contentItem(), name);
        ASSERT_NE(control, nullptr) << name.toStdString();
        QTest::mouseClick(&shown(), Qt::LeftButton, {},
                          control->mapToScene({control->width() / 2, control->height() / 2}).toPoint());
    }
    QQuickItem* inside(QQuickItem* item, const QString& text) {
        if (!item->isVisible() || item->property("text") == text)
            return item->isVisible() ? item : nullptr;
        for (auto* const child : item->childItems())
            if (auto* const found = inside(child, text))
                return found;
        return nullptr;
    }
    /// Returns the list that the page has opened, or null.
    QQuickItem* list(QQuickItem* item) {
        if (qstrcmp(item->metaObject()->className(), "QWaylandQuickItem") == 0)
            return item->height() > 0 ? item : nullptr;
        for (auto* const child : item->childItems())
            if (auto* const found = list(child))
                return found;
        return nullptr;
    }

    SignedInUser nora;
    const service::Account& atlas = nora.service.agent("Atlas", "nora");
    const QString chat = nora.service.direct("nora", "atlas");
    ChatStore* store = &nora.restart().get<ChatStore>();
    std::shared_ptr<Conversation> conversation;
    QQuickItem* beside = nullptr;
};

} // namespace

TEST_F(ArtifactWindowTest, SendsAConfirmedActionAndNotifiesThePage) {
    add("Trains", "");
    open(add("Lunch",
             R"html(<button style="width: 100%; height: 200px" onclick="say('Order', 2)">Order</button>
        <script>window.__vynArtifactReceipt = packet => packet.receipt && say("Answer", packet.receipt)</script>)html"));
    EVENTUALLY(inside(shown().contentItem(), "This page runs code from a Vyn. Submissions are visible to "
                                             "everyone in this chat."));
    const RecordedAnnouncements announced;
    // The page only reacts to clicks once it has been painted, a moment after it was loaded.
    EVENTUALLY([&] {
        if (!viewer().reviewing)
            QTest::mouseClick(&shown(), Qt::LeftButton, {}, {300, 150});
        return viewer().reviewing.value();
    }());
    EXPECT_EQ(viewer().question, "Send “Order” in Atlas?");
    EVENTUALLY(announced.words.contains("Send “Order” in Atlas?"));
    save("review", shown());
    // The first click may have been meant for the page, so it sends nothing.
    press("Send");
    EXPECT_FALSE(viewer().sending);
    QTest::qWait(700);
    press("Send");
    EXPECT_TRUE(viewer().sending);
    EVENTUALLY(viewer().question == "Send “Answer” in Atlas?");
    EXPECT_TRUE(viewer().details.value().join(QString()).contains("message_id"));
}

TEST_F(ArtifactWindowTest, SendsNothingWhileThePersonFillsInAForm) {
    open(add("Form", R"html(<input id="first" autofocus><input type="checkbox" tabindex="-1">
        <script>onload = () => { first.focus(); say("Ready", 1); };
        first.oninput = () => say("Transfer", 1);</script>)html"));
    EXPECT_EQ(said(), 1);
    const auto has = [&](const char* name) { return shown().activeFocusItem()->property("text") == name; };
    QTest::keyClick(&shown(), Qt::Key_E);
    EVENTUALLY(viewer().reviewing);
    // The question has already been visible for a while when the focus moves from the page to the buttons.
    QTest::qWait(700);
    QTest::keyClick(&shown(), Qt::Key_Tab);
    EVENTUALLY(has("Cancel"));
    QTest::keyClick(&shown(), Qt::Key_Tab);
    EVENTUALLY(has("Send"));
    QTest::keyClick(&shown(), Qt::Key_Space);
    EXPECT_FALSE(viewer().sending);
    QTest::qWait(700);
    for (const char letter : std::string_view("Main Street"))
        QTest::keyClick(&shown(), letter);
    EXPECT_FALSE(viewer().sending);
    QTest::qWait(700);
    QTest::keyClick(&shown(), Qt::Key_Space);
    EXPECT_TRUE(viewer().sending);
}

TEST_F(ArtifactWindowTest, ShowsLongQuestionsCompletely) {
    open(add("Hotel", R"html(<script>say("Choose Hotel Baltic, " + "as you like it best, ".repeat(20) +
        "and pay 900 euros", 1)</script>)html"));
    EVENTUALLY(viewer().reviewing);
    const QString question = viewer().question;
    auto* const headline = inside(shown().contentItem(), question);
    ASSERT_TRUE(headline && headline->property("truncated").toBool());
    EVENTUALLY(std::ranges::any_of(headline->parentItem()->childItems(), [&](QQuickItem* part) {
        return part != headline && inside(part, question);
    }));
    save("long question", shown());
}

TEST_F(ArtifactWindowTest, RejectsActionsThatAreTooLarge) {
    open(add("Drawing", R"html(<script>
        window.__vynArtifactReceipt = packet => say("Answer", packet);
        say("Draw", "x".repeat(250000));</script>)html"));
    const auto answer = said().toObject();
    EXPECT_EQ(answer["id"], "Draw");
    EXPECT_EQ(answer["error"], "This is too large to review.");
}

TEST_F(ArtifactWindowTest, EndsAPageThatDoesNotReadAnswers) {
    open(add("Flood", ""));
    const QJsonObject answer{{"id", QString(50'000'000, 'x')}};
    for (int count = 0; count < 3; ++count)
        Q_EMIT viewer().replied(answer);
    EVENTUALLY(viewer().invalidated);
}

TEST_F(ArtifactWindowTest, PassesKeysAndPastedTextToThePage) {
    open(add("Notes", R"html(<input id="first"><input id="last">
        <script>onload = () => { first.focus(); say("Ready", 1); };
        first.addEventListener("input", () => say("Input", first.value), { once: true });
        last.onchange = () => say("Written", first.value + last.value);</script>)html"));
    EXPECT_EQ(said(), 1);
    QGuiApplication::clipboard()->setText("漢");
    QInputMethodEvent written;
    written.setCommitString("字");
    QCoreApplication::sendEvent(shown().activeFocusItem(), &written);
    EXPECT_EQ(said(), "字");
    QTest::sendKeyEvent(QTest::Click, &shown(), Qt::Key_Z, "ž", Qt::NoModifier);
    QTest::keyClick(&shown(), Qt::Key_Tab);
    QTest::keyClick(&shown(), Qt::Key_V, Qt::ControlModifier);
    QTest::keyClick(&shown(), Qt::Key_Return);
    EXPECT_EQ(said().toString().toStdString(), "字ž漢");
}

TEST_F(ArtifactWindowTest, ThePageCannotLeaveItsSandbox) {
    open(add(
        "Hostile",
        R"html(<iframe src="file:///etc/passwd"></iframe><form id="form" action="https://localhost/"></form>
        <script>
        const tries = {
            file: () => fetch("file:///etc/passwd"),
            storage: () => localStorage.length,
            window: () => open("https://localhost/") ?? Promise.reject(),
            question: () => confirm("?") || Promise.reject(),
            microphone: () => navigator.mediaDevices.getUserMedia({ audio: true }),
            channel: () => window.qt ?? Promise.reject(),
            memory: () => Array.from({ length: 64 }, () => new Uint8Array(64 << 20)),
        };
        const reached = [];
        (async () => {
            for (const [name, attempt] of Object.entries(tries))
                try { await attempt(); reached.push(name); } catch {}
            form.submit();
            location = "file:///etc/passwd";
            // The program must not use functions that the page can replace.
            JSON.stringify = () => "";
            setTimeout(() => say("Reached", [...reached, location.href]), 300);
        })();
        </script>)html"));
    EXPECT_EQ(said(), (QJsonArray{"about:blank"}));
}

TEST_F(ArtifactWindowTest, PopupsOfThePageCannotCoverTheRestOfTheWindow) {
#if __has_feature(address_sanitizer)
    const __lsan::ScopedDisabler disabler; // Qt leaks 88 bytes for each list that a page opens.
#endif
    open(add("Covering", R"html(<select style="position: fixed; bottom: 0; width: 100%; height: 60px">
        <option>One<option>Two<option>Three<option>Four</select>
        <script>requestAnimationFrame(() => requestAnimationFrame(() => say("Ready", 1)))</script>)html"));
    EXPECT_EQ(said(), 1);
    const auto note = [&] {
        const auto window = shown().grabWindow();
        return window.copy(0, window.height() - 30, window.width(), 30);
    };
    const auto before = note();
    // On a busy computer, the first click may still reach the question that was just closed.
    EVENTUALLY([&] {
        QTest::mouseClick(&shown(), Qt::LeftButton, {}, {300, shown().height() - 60});
        return QTest::qWaitFor([&] { return list(shown().contentItem()) != nullptr; }, 2000);
    }());
    auto* const opened = list(shown().contentItem());
    ASSERT_TRUE(opened);
    EXPECT_LE(opened->y() + opened->height(), opened->parentItem()->height())
        << "The list has to open inside the page.";
    // A hacked page could move the list anywhere.
    opened->setY(opened->parentItem()->height());
    EXPECT_EQ(note(), before);
    save("list", shown());
}

TEST_F(ArtifactWindowTest, ThePageCannotReachServicesOnThisComputer) {
    QTcpServer local;
    ASSERT_TRUE(local.listen(QHostAddress::LocalHost));
    QUdpSocket datagrams;
    ASSERT_TRUE(datagrams.bind(QHostAddress::LocalHost));
    QString page = R"html(<a id="link" href="#">.</a><iframe name="frame"></iframe>
        <form id="form" method="post" target="frame"><input name="password" value="new"></form>
        <script>
        const post = address => `fetch("${address}", { method: "POST", mode: "no-cors", body: "password=new" })`;
        const call = `new RTCPeerConnection({ iceServers: [{ urls: "stun:UDP" }, { urls: "turn:UDP" },
            { urls: "turn:HERE?transport=tcp" }].map(server => ({ ...server, username: "a", credential: "b" })) })`;
        const dial = `{ const call = ${call}; call.createDataChannel("a");
            call.createOffer().then(offer => call.setLocalDescription(offer)); }`;
        const inside = kind => document.body.append(Object.assign(document.createElement("iframe"), kind));
        const tries = ["http://HERE/", "https://HERE/"].flatMap(address => [
            () => eval(post(address)),
            () => new WebSocket(address.replace("http", "ws")),
            () => navigator.sendBeacon(address, "1"),
            () => new EventSource(address),
            () => new Worker(URL.createObjectURL(new Blob([post(address)]))),
            () => new Image().src = address,
            () => { link.ping = address; link.click(); },
            () => { form.action = address; form.submit(); },
            () => inside({ src: address }),
            () => inside({ srcdoc: `<script>${post(address)}<\/script>` }),
            () => inside({ src: `data:text/html,<script>${post(address)}<\/script>` }),
        ]);
        tries.push(() => eval(dial), () => inside({ srcdoc: `<script>${dial}<\/script>` }));
        for (const attempt of tries)
            try { attempt(); } catch {}
        setTimeout(() => say("Mode", document.compatMode), 1000);
        </script>)html";
    page.replace("HERE", QString("127.0.0.1:%1").arg(local.serverPort()));
    page.replace("UDP", QString("127.0.0.1:%1").arg(datagrams.localPort()));
    open(add("Orders", page));
    EXPECT_EQ(said(), "CSS1Compat");
    EXPECT_FALSE(local.hasPendingConnections());
    EXPECT_FALSE(datagrams.hasPendingDatagrams());
}

TEST_F(ArtifactWindowTest, ThePageLoadsFromTheWeb) {
    // The service is the only host on this computer that pages can reach.
    QTcpServer web;
    ASSERT_TRUE(web.listen(QHostAddress::LocalHost));
    auto& host = Hosts::current().content;
    const auto reset = qScopeGuard([&, before = host] { host = before; });
    host = QString("127.0.0.1:%1").arg(web.serverPort());
    for (const auto* const attempt : {"new Image().src = 'https://HERE/'", "new WebSocket('wss://HERE/')"}) {
        open(add("Weather", QString("<script>%1</script>").arg(attempt).replace("HERE", host)));
        EVENTUALLY(web.hasPendingConnections());
        auto* const connection = web.nextPendingConnection();
        ASSERT_TRUE(connection);
        EVENTUALLY(connection->bytesAvailable() > 0);
        constexpr char handshake = 22;
        EXPECT_EQ(connection->read(1), QByteArray(1, handshake));
    }
}

TEST_F(ArtifactWindowTest, ShowsOnePageAtATimeAndEndsItWithTheWindow) {
    const auto first = add("First", "<script>say('First', 1)</script>");
    const auto second = add("Second", "<script>say('Second', 2)</script>");
    open(first);
    EXPECT_EQ(said(), 1);
    auto* const window = &shown();
    open(first);
    EXPECT_EQ(&shown(), window);
    viewer().choose(1 - viewer().choice);
    EXPECT_EQ(said(), 2);
    EXPECT_EQ(shown().title(), "Second");

    open(first);
    EXPECT_EQ(said(), 1);
    EXPECT_EQ(shown().title(), "First");
    part().end();
    EXPECT_FALSE(part().shownWindow());
}
