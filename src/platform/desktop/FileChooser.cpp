#include "FileChooser.h"

#include "Clock.h"
#include "Portal.h"
#include "SharedPromise.h"
#include "Translated.h"
#include "WaylandDesktop.h"

#include <QDBusArgument>
#include <QDBusMetaType>
#include <QFile>
#include <QGuiApplication>
#include <QScopeGuard>
#include <QWindow>

namespace {

/// A condition of a filter, in the portal's format.
struct Rule {
    uint kind;
    QString text;
};

struct PortalFilter {
    QString name;
    QList<Rule> rules;
};

QDBusArgument& operator<<(QDBusArgument& argument, const Rule& rule) {
    argument.beginStructure();
    argument << rule.kind << rule.text;
    argument.endStructure();
    return argument;
}

const QDBusArgument& operator>>(const QDBusArgument& argument, Rule& rule) {
    argument.beginStructure();
    argument >> rule.kind >> rule.text;
    argument.endStructure();
    return argument;
}

QDBusArgument& operator<<(QDBusArgument& argument, const PortalFilter& filter) {
    argument.beginStructure();
    argument << filter.name << filter.rules;
    argument.endStructure();
    return argument;
}

const QDBusArgument& operator>>(const QDBusArgument& argument, PortalFilter& filter) {
    argument.beginStructure();
    argument >> filter.name >> filter.rules;
    argument.endStructure();
    return argument;
}

QVariant portalFilters(const std::vector<FileChoice::Filter>& filters) {
    static const bool registered = [] {
        qDBusRegisterMetaType<Rule>();
        qDBusRegisterMetaType<QList<Rule>>();
        qDBusRegisterMetaType<PortalFilter>();
        qDBusRegisterMetaType<QList<PortalFilter>>();
        return true;
    }();
    Q_UNUSED(registered)
    constexpr uint mediaType = 1;
    QList<PortalFilter> result;
    for (const auto& filter : filters) {
        QList<Rule> rules;
        for (const auto& type : filter.types)
            rules.append({mediaType, type});
        result.append({filter.name, rules});
    }
    return QVariant::fromValue(result);
}

QVariantMap optionsFor(const FileChoice& choice) {
    QVariantMap options;
    if (!choice.button.isEmpty())
        options["accept_label"] = choice.button;
    if (choice.kind == FileChoice::Kind::files)
        options["multiple"] = true;
    if (choice.kind == FileChoice::Kind::folder)
        options["directory"] = true;
    if (!choice.proposedName.isEmpty())
        options["current_name"] = choice.proposedName;
    // The portal expects a null-terminated path.
    if (!choice.folder.isEmpty())
        options["current_folder"] = QFile::encodeName(choice.folder) + '\0';
    if (!choice.filters.empty())
        options["filters"] = portalFilters(choice.filters);
    return options;
}

/// Returns when the person goes back to a window of this program, which then covers the dialog.
Task<> waitUntilCovered() {
    while (true) {
        const SharedPromise<std::monostate> returned;
        const auto change = QObject::connect(qGuiApp, &QGuiApplication::focusWindowChanged, qGuiApp,
                                             [returned](const QWindow* window) {
                                                 if (window)
                                                     returned.resolve({});
                                             });
        const auto done = qScopeGuard([&] { QObject::disconnect(change); });
        co_await returned;
        // The focus also comes back when the dialog has been answered. In that case, the answer follows a
        // moment later.
        co_await sleepFor(500ms);
        if (QGuiApplication::focusWindow())
            co_return;
    }
}

/// On Wayland, a dialog can disappear behind its parent window if that is an X11 window. It is opened again
/// then.
Task<std::optional<QVariantMap>> openInFront(Portal::Question question) {
    while (isWaylandDesktop()) {
        const SharedPromise<std::optional<QVariantMap>> answer;
        bool isCovered = false;
        TaskScope scope;
        scope.start([&]() -> Task<> {
            try {
                answer.resolve(co_await Portal::ask(question));
            } catch (...) {
                answer.fail(std::current_exception());
            }
        });
        scope.start([&]() -> Task<> {
            co_await waitUntilCovered();
            isCovered = !answer.isResolved();
            answer.resolve({});
        });
        auto chosen = co_await answer;
        if (!isCovered)
            co_return chosen;
    }
    co_return co_await Portal::ask(std::move(question));
}

} // namespace

FileChoice::Filter FileChoice::photosAndVideos() {
    return {translated("Photos and Videos"), {"image/*", "video/*"}};
}

FileChoice::Filter FileChoice::photos() {
    return {translated("Photos"), {"image/*"}};
}

Task<QList<QUrl>> chooseFiles(FileChoice choice) {
    const auto answer =
        co_await openInFront({.interface = "org.freedesktop.portal.FileChooser",
                              .method = choice.kind == FileChoice::Kind::save ? "SaveFile" : "OpenFile",
                              .arguments = {choice.title},
                              .options = optionsFor(choice)});
    QList<QUrl> files;
    if (!answer)
        co_return files;
    for (const auto& address : answer->value("uris").toStringList())
        if (const QUrl url(address, QUrl::StrictMode); url.isLocalFile())
            files.append(url);
    co_return files;
}
