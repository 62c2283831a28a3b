#include "FileChooser.h"

#include "Portal.h"
#include "Translated.h"

#include <QDBusArgument>
#include <QDBusMetaType>
#include <QFile>

namespace {

/// One condition of a filter, as the portal takes it.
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
    // With the zero at its end.
    if (!choice.folder.isEmpty())
        options["current_folder"] = QFile::encodeName(choice.folder) + '\0';
    if (!choice.filters.empty())
        options["filters"] = portalFilters(choice.filters);
    return options;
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
        co_await Portal::ask({.interface = "org.freedesktop.portal.FileChooser",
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
