#include "MenuEntries.h"

QVariantList MenuEntries::open() {
    entries = now();
    QVariantList shown;
    for (const auto& entry : entries)
        shown.append(QVariantMap{{"kind", int(entry.kind)},
                                 {"title", entry.title},
                                 {"iconName", entry.icon},
                                 {"available", entry.enabled},
                                 {"destructive", entry.destructive},
                                 {"emoji", entry.emoji}});
    return shown;
}

void MenuEntries::choose(int index) {
    const auto entry = entries.at(size_t(index));
    if (entry.work)
        entry.work();
    if (!entry.page.isEmpty())
        Q_EMIT pageWanted(entry.page, entry.values);
}

#include "moc_MenuEntries.cpp"
