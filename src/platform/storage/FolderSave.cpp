#include "FolderSave.h"

#include "Failure.h"
#include "FolderCopy.h"

#include <algorithm>

Task<FolderSave::Outcome> FolderSave::save(std::vector<File> files, QString folder,
                                           std::function<bool()> mayGoOn) {
    if (folder != this->folder)
        ids.clear();
    this->folder = folder;
    saved = int(std::ranges::count_if(files, [this](const File& file) { return ids.contains(file.id); }));
    QString error;
    for (const auto& file : files) {
        if (ids.contains(file.id))
            continue;
        if (!mayGoOn())
            break;
        try {
            const auto copy = co_await copyToFolder(co_await file.get(), folder, file.name);
            if (file.didSave)
                file.didSave(copy);
            ids.insert(file.id);
            saved = saved + 1;
        } catch (const std::exception& failure) {
            error = describe(failure);
        }
    }
    co_return Outcome{.isComplete = saved == int(files.size()), .error = error};
}

#include "moc_FolderSave.cpp"
