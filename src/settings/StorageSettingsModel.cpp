#include "StorageSettingsModel.h"

#include "AccountStorage.h"

namespace {

QString sizeText(qint64 bytes) {
    return QLocale().formattedDataSize(bytes, bytes < 1'000'000'000 ? 1 : 2, QLocale::DataSizeSIFormat);
}

QVariantList partsOf(const ChatStorage& usage) {
    const auto whole = double(std::max<qint64>(usage.total(), 1));
    const auto part = [&](const QString& title, qint64 bytes, int kind, const QString& detail = {}) {
        return QVariantMap{{"title", title},
                           {"size", sizeText(bytes)},
                           {"share", double(bytes) / whole},
                           {"kind", kind >= 0 && bytes > 0 ? kind : -1},
                           {"detail", detail}};
    };
    QVariantList parts;
    for (const auto kind : downloadKinds)
        parts.append(part(titleOf(kind), usage[kind], int(kind)));
    parts.append(part(StorageSettingsModel::tr("Chat data"), usage.chats, -1));
    if (usage.kept > 0)
        parts.append(
            part(StorageSettingsModel::tr("Local copies"), usage.kept, -1,
                 StorageSettingsModel::tr("Kept because they may no longer be available to download.")));
    return parts;
}

StorageSettingsModel::Row rowOf(const ChatStorageReport::ChatUsage& chat) {
    std::vector<StorageSettingsModel::Kind> kinds;
    for (const auto kind : downloadKinds)
        if (const auto bytes = chat.usage[kind])
            kinds.push_back(
                {int(kind), StorageSettingsModel::tr("%1 · %2…").arg(titleOf(kind), sizeText(bytes))});
    return {chat.id, {chat.name, sizeText(chat.usage.total()), chat.usage.cache() > 0, std::move(kinds)}};
}

} // namespace

void StorageSettingsModel::begin() {
    auto& storage = store->session.get<AccountStorage>();
    const auto usage = [&storage] {
        const auto& report = storage.report.value();
        return report ? report->usage : ChatStorage();
    };
    measured.setBinding([&storage] { return storage.report.value().has_value(); });
    clearing.setBinding([&storage] { return storage.clearing.value(); });
    error.setBinding([&storage] { return storage.error.value(); });
    heading.setBinding([usage] { return tr("%1 on this computer").arg(sizeText(usage().total())); });
    hasCache.setBinding([usage] { return usage().cache() > 0; });
    parts.setBinding([usage] { return partsOf(usage()); });
    const auto showChats = [this, &storage] {
        std::vector<Row> rows;
        if (const auto& report = storage.report.value())
            std::ranges::transform(report->chats, std::back_inserter(rows), rowOf);
        chats.set(std::move(rows));
    };
    storage.report.onChange(this, showChats);
    showChats();
}

void StorageSettingsModel::refresh() {
    store->session.get<AccountStorage>().refresh();
}

void StorageSettingsModel::choose(int index, int kind) {
    const auto& report = store->session.get<AccountStorage>().report.value();
    if (!report || index >= int(report->chats.size()))
        return;
    chosen = {};
    QStringList names;
    auto usage = report->usage;
    if (index >= 0) {
        const auto& chat = report->chats[size_t(index)];
        chosen.folders = chat.folders;
        usage = chat.usage;
        names += chat.name;
    }
    if (kind >= 0) {
        chosen.kind = DownloadKind(kind);
        names += titleOf(*chosen.kind);
    }
    const auto bytes = chosen.kind ? usage[*chosen.kind] : usage.cache();
    question = tr("Clear %1 of cached files?").arg(sizeText(bytes));
    explanation = names.isEmpty() ? tr("Messages, saved files and local copies stay on this computer.")
                                  : names.join(" · ");
}

void StorageSettingsModel::clear() {
    store->session.get<AccountStorage>().clear(chosen);
}

#include "moc_StorageSettingsModel.cpp"
