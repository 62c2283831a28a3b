#include "Program.h"

#include "AppStateViewModel.h"
#include "Benchmark.h"
#include "ChatDraft.h"
#include "ChatStore.h"
#include "Features.h"
#include "Files.h"
#include "Http.h"
#include "Inbox.h"
#include "InputFixes.h"
#include "Look.h"
#include "MemorySecrets.h"
#include "MessageList.h"
#include "ProgramViews.h"
#include "SampleAccount.h"

#include <QAnimationDriver>
#include <QEventLoop>
#include <QGuiApplication>
#include <QProcess>
#include <QQuickWindow>
#include <QTimer>
#include <algorithm>
#include <ctime>
#include <unistd.h>

namespace {

constexpr double frameTime = 1000.0 / 60;
/// How long the program may take for all requests that a message leads to.
constexpr auto requestTime = 1s;

double milliseconds(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}
double now() {
    return milliseconds(CLOCK_MONOTONIC);
}

/// The private memory of this process in MB, without that of the software renderer (libLLVM, swrast).
double ownMemory() {
    double kilobytes = 0;
    bool counts = true;
    for (const auto& line : Files::read("/proc/self/smaps").value_or(QByteArray()).split('\n')) {
        if (line.startsWith("Private_Dirty:"))
            kilobytes += counts ? line.mid(14).trimmed().split(' ').first().toDouble() : 0;
        else if (!line.isEmpty() && !isupper(uchar(line[0])))
            counts = !line.contains("libLLVM") && !line.contains("swrast");
    }
    return kilobytes / 1024;
}

/// Measures the processor time of the main thread without rendering, which is done by the processor here, but
/// usually by a graphics card.
class OwnWork {
public:
    explicit OwnWork(QQuickWindow& window) {
        QObject::connect(&window, &QQuickWindow::afterSynchronizing, &window, [this] { filled = spent(); });
        QObject::connect(&window, &QQuickWindow::frameSwapped, &window,
                         [this] { painting = milliseconds(CLOCK_THREAD_CPUTIME_ID) - filled; });
    }

    double spent() const { return milliseconds(CLOCK_THREAD_CPUTIME_ID) - painting; }

private:
    /// What `spent` returned when the last frame was ready to be rendered.
    double filled = 0;
    double painting = 0;
};

/// Advances animations by 1/60 s in each frame, however fast the frames are rendered.
class FrameSteps final : public QAnimationDriver {
public:
    FrameSteps() { install(); }
    ~FrameSteps() override { uninstall(); }
    void advance() override {
        time += frameTime;
        advanceAnimation();
    }
    qint64 elapsed() const override { return qint64(time); }

private:
    double time = 0;
};

/// Waits for the next frame of the window.
class Frame final : public Awaitable {
public:
    explicit Frame(QQuickWindow& window)
        : window(window) {}
    ~Frame() override { QObject::disconnect(painted); }
    void await_resume() const { throwIfCancelled(); }

private:
    void begin() override {
        painted = QObject::connect(&window, &QQuickWindow::frameSwapped, &window, [this] { finish(); });
        window.update();
    }

    QQuickWindow& window;
    QMetaObject::Connection painted;
};

QQuickItem* find(QQuickItem* item, const std::function<bool(QQuickItem*)>& isWanted) {
    if (!item->isVisible() || isWanted(item))
        return item->isVisible() ? item : nullptr;
    for (auto* const child : item->childItems())
        if (auto* const found = find(child, isWanted))
            return found;
    return nullptr;
}

/// Simulates a person who uses the program, and prints how long its reactions take.
class SimulatedUser {
public:
    SimulatedUser(AppStateViewModel& model, QQuickWindow& window)
        : model(model)
        , window(window)
        , work(window) {}

    Task<> use() {
        while (!window.isExposed() || !showsChats()) {
            if (now() - start > 20'000) {
                std::puts("The window shows no chats.");
                QCoreApplication::exit(1);
                co_return;
            }
            co_await sleepFor(1ms);
        }
        co_await Frame(window);
        printResult("Start to the first window with chats", now() - start, 500);
        printResult("... its own work", work.spent(), 500);
        if (qEnvironmentVariableIsSet("VYN_BENCH_LONG")) {
            co_await rest();
            co_await openLongChat();
            co_await scrollMessages();
            co_await scrollChats();
            co_await write();
            // Wait for the answer to the message, and until `countRequests` has measured both.
            co_await sleepFor(3 * requestTime);
            co_await scrollChat("VYN_BENCH_LINKS", "A frame while scrolling 500 links, p99", 120, {});
            co_await scrollChat("VYN_BENCH_PHOTOS", "A frame while 500 photos rush past, p99", 360,
                                {.count = 2400, .maximum = frameTime});
            co_await openLongMessages();
        }
        QCoreApplication::quit();
    }

private:
    bool showsChats() {
        return find(window.contentItem(),
                    [](QQuickItem* item) { return item->property("text").toString().startsWith("Group "); });
    }

    Task<> rest() {
        co_await sleepFor(10s);
        printResult("Its own memory 10 s later", ownMemory(), 60, "MB");
        const auto before = milliseconds(CLOCK_PROCESS_CPUTIME_ID);
        co_await sleepFor(10s);
        printResult("Idle processor time", (milliseconds(CLOCK_PROCESS_CPUTIME_ID) - before) / 10, 10,
                    "ms a second");
    }

    MessageList* messages() {
        return qobject_cast<MessageList*>(find(window.contentItem(), [](QQuickItem* item) {
            return qobject_cast<MessageList*>(item) != nullptr;
        }));
    }
    /// The last row of the open chat, or nothing if no messages are shown.
    std::optional<TranscriptID> lastRow() {
        const auto* list = messages();
        const auto rows = list ? list->collection.value().ids : std::vector<TranscriptID>();
        return rows.empty() ? std::nullopt : std::optional(rows.back());
    }

    Task<> open(Chat row) {
        auto& chats = model.session().get<ChatStore>();
        const auto before = chats.active.value();
        chats.select(std::move(row));
        while (chats.active.value() == before || !lastRow())
            co_await Frame(window);
        co_await Frame(window);
    }

    /// The long chat was shown at the start. Opens eight others first, so that it is no longer in memory.
    Task<> openLongChat() {
        const auto rows = model.session().get<Inbox>().chats.value();
        for (int other = 1; other <= 8; ++other)
            co_await open(rows[other]);
        const auto start = work.spent();
        co_await open(rows[0]);
        printResult("A chat with 5,000 messages opened", work.spent() - start, 50);
    }

    Task<> scrollMessages() {
        if (auto* const list = messages())
            co_await scroll("A frame while scrolling messages, p99", *list, 120, {});
    }

    Task<> scrollChats() {
        auto& inbox = model.session().get<Inbox>();
        while (inbox.more)
            co_await inbox.load({.older = true});
        auto* const list =
            find(window.contentItem(), [](QQuickItem* item) { return item->inherits("QQuickListView"); });
        if (list)
            co_await scroll("A frame while scrolling chats, p99", *list, -120, {});
    }

    struct Frames {
        int count = 600;
        double maximum = 2;
    };
    /// Scrolls through a chat whose photos or link previews still have to be loaded. `variable` is the
    /// environment variable with the chat's id.
    Task<> scrollChat(const char* variable, const char* name, int turn, Frames wanted) {
        auto& chats = model.session().get<ChatStore>();
        const auto row = model.session().get<Inbox>().row(qEnvironmentVariable(variable));
        if (!row) {
            std::printf("There is no chat for %s.\n", variable);
            co_return;
        }
        const auto before = chats.active.value();
        chats.select(*row);
        while (chats.active.value() == before || !lastRow())
            co_await Frame(window);
        if (auto* const list = messages())
            co_await scroll(name, *list, turn, wanted);
    }

    /// Opens chats with messages that are hard to lay out, and prints how long each delays a frame.
    Task<> openLongMessages() {
        auto& chats = model.session().get<ChatStore>();
        for (const auto& id : qEnvironmentVariable("VYN_BENCH_MESSAGES").split(' ')) {
            const auto row = model.session().get<Inbox>().row(id);
            if (!row) {
                std::puts("A chat with a long message is missing.");
                continue;
            }
            const auto before = chats.active.value();
            chats.select(*row);
            double longest = 0;
            for (int left = 30; left > 0;) {
                const auto start = work.spent();
                co_await Frame(window);
                longest = std::max(longest, work.spent() - start);
                left -= chats.active.value() != before && lastRow();
            }
            printResult(qPrintable(row->title), longest, 100);
        }
    }

    /// Scrolls in one direction, and then back.
    Task<> scroll(const char* name, QQuickItem& list, int turn, Frames wanted) {
        const auto place = list.mapToScene(QPointF(list.width() / 2, list.height() / 2));
        std::vector<double> frames;
        FrameSteps steps;
        for (int count = 0; count < wanted.count; ++count) {
            const auto before = work.spent();
            QWheelEvent wheel(place, window.mapToGlobal(place), {},
                              {0, count < wanted.count / 2 ? turn : -turn}, Qt::NoButton, Qt::NoModifier,
                              Qt::NoScrollPhase, false);
            wheel.setTimestamp(quint64(now()));
            // Turn the wheel in every third frame, about as fast as people do.
            if (count % 3 == 0)
                QCoreApplication::sendEvent(&window, &wheel);
            steps.advance();
            co_await Frame(window);
            frames.push_back(work.spent() - before);
        }
        std::ranges::sort(frames);
        printResult(name, frames[frames.size() * 99 / 100], wanted.maximum);
    }

    Task<> write() {
        std::vector<double> letters;
        for (int count = 0; count < 60; ++count)
            letters.push_back(co_await press(Qt::Key_A, "a"));
        const auto& conversation = *model.session().get<ChatStore>().active.value();
        if (conversation.draft.editor().text.isEmpty()) {
            std::puts("No letters arrive in the composer.");
            co_return;
        }
        std::ranges::sort(letters);
        printResult("A key pressed to its letter drawn, p95", letters[letters.size() * 95 / 100], frameTime);

        // Return alone begins a new line while the send button is shown.
        const auto last = lastRow();
        auto sending = co_await press(Qt::Key_Return, "\r", Qt::ControlModifier);
        const auto start = work.spent();
        while (lastRow() == last)
            co_await Frame(window);
        sending += work.spent() - start;
        printResult("Return to the new message drawn", sending, frameTime);
    }
    Task<double> press(int key, QString text, Qt::KeyboardModifiers modifiers = {}) {
        const auto start = work.spent();
        QKeyEvent press(QEvent::KeyPress, key, modifiers, text);
        QCoreApplication::sendEvent(&window, &press);
        co_await Frame(window);
        co_return work.spent() - start;
    }

    AppStateViewModel& model;
    QQuickWindow& window;
    const OwnWork work;
    /// When the process was started, in milliseconds of the monotonic clock.
    const double start = qgetenv("VYN_BENCH_START").toDouble();
};

QProcessEnvironment environmentOf(SampleAccount& sample) {
    const auto tokens = sample.service.signIn("nora");
    const SavedSessions sessions{
        .sessions = {{.accessToken = tokens.accessToken,
                      .refreshToken = tokens.refreshToken,
                      .account = Account{.id = sample.account, .displayName = "nora"}}},
        .activeID = sample.account};
    auto environment = QProcessEnvironment::systemEnvironment();
    for (const auto* host : {"VYN_API_HOST", "VYN_WEB_HOST", "VYN_CONTENT_HOST"})
        environment.insert(host, sample.service.server.host());
    environment.insert("VYN_AUTHORITY", sample.service.server.authority());
    environment.insert("VYN_BENCH_SESSION", encodeJson(sessions));
    environment.insert("XDG_CACHE_HOME", sample.home.filePath("cache"));
    environment.insert("XDG_DATA_HOME", sample.home.filePath("data"));
    environment.insert("XDG_CONFIG_HOME", sample.home.filePath("config"));
    environment.insert("QT_LOGGING_RULES", "*.info=false");
    // Render on the main thread, where `OwnWork` measures.
    environment.insert("QSG_RENDER_LOOP", "basic");
    environment.remove("QT_QPA_PLATFORM");
    return environment;
}

/// Counts the requests that reload chats, messages and their status. Only the first page of a list counts.
size_t countReloads(const service::Server& server) {
    size_t count = 0;
    for (const auto* const route : {"conversations/inbox", "user-conversations/unread-count",
                                    "conversations/{id}/messages", "messages/{message}/status"})
        for (const auto& request : server.requests("GET", QByteArray("/api/v1/") + route))
            count += !request.query.contains("cursor");
    return count;
}

/// Prints how many requests a sent message leads to, and then a received one.
void countRequests(SampleAccount& sample) {
    sample.service.chats.onPosted = [&sample](const service::Chat&, const service::Message& message) {
        const bool isOwn = message.author == sample.account;
        const auto before = countReloads(sample.service.server);
        QTimer::singleShot(requestTime, [&sample, isOwn, before] {
            printResult(isOwn ? "A message sent to a group" : "A message received in a group",
                        double(countReloads(sample.service.server) - before), 4, "requests");
            if (isOwn)
                sample.receive();
        });
    };
}

} // namespace

void Program::measure() {
    auto environment = environmentOf(SampleAccount::shared());
    environment.insert("VYN_BENCH_PHOTOS", SampleAccount::shared().addPhotos());
    environment.insert("VYN_BENCH_LINKS", SampleAccount::shared().addLinks());
    environment.insert("VYN_BENCH_MESSAGES", SampleAccount::shared().addLongMessages());
    countRequests(SampleAccount::shared());
    // If the program was just built, parts of its file may not be on the disk yet. They would count as its
    // private memory.
    sync();
    // The first start fills the caches of fonts and shaders.
    for (const bool isLong : {false, false, false, true}) {
        environment.insert("VYN_BENCH_START", QString::number(now(), 'f'));
        if (isLong)
            environment.insert("VYN_BENCH_LONG", "1");
        QProcess program;
        program.setProcessChannelMode(QProcess::ForwardedChannels);
        program.setProcessEnvironment(environment);
        // The service runs in this process, and needs an event loop to answer the program.
        QEventLoop loop;
        QObject::connect(&program, &QProcess::finished, &loop, &QEventLoop::exit);
        program.start(QCoreApplication::applicationFilePath(), QStringList());
        if (loop.exec() != 0)
            return;
    }
}

bool Program::isOne() {
    return qEnvironmentVariableIsSet("VYN_BENCH_START");
}

/// Like the program's own `main`, but already signed in.
int Program::run(int count, char** arguments) {
    MemorySecrets secrets;
    secrets.items[{bundleIdentifier, "session"}] = qgetenv("VYN_BENCH_SESSION");
    QGuiApplication application(count, arguments);
    applyTypeface();
    installInputFixes();
    std::optional<ProgramViews> views(std::in_place);
    HttpSession::trust(qEnvironmentVariable("VYN_AUTHORITY"));
    AppStateViewModel model;
    QObject::connect(&model, &AppStateViewModel::sessionBegan, startFeatures);
    TaskScope scope;
    scope.start(model.restore());
    views->open(model);
    const auto windows = QGuiApplication::topLevelWindows();
    auto* const window = windows.isEmpty() ? nullptr : qobject_cast<QQuickWindow*>(windows.first());
    if (!window)
        return 1;
    SimulatedUser user(model, *window);
    const auto use = scope.start(user.use());
    const int result = application.exec();
    // The views use the model, so they are deleted first.
    views.reset();
    return result;
}
