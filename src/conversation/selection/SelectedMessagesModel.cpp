#include "SelectedMessagesModel.h"

#include "ArtifactLink.h"
#include "Clipboard.h"
#include "Failure.h"
#include "FileChooser.h"
#include "MediaCache.h"
#include "MessageActions.h"
#include "MessageRules.h"
#include "SavedMessages.h"
#include "SelectionRemoval.h"

#include <algorithm>

void SelectedMessagesModel::begin() {
    selected.setBinding([this] { return selection->messages(); });
    count.setBinding([this] { return int(selected.value().size()); });
    messages.setBinding([this] {
        QStringList ids;
        for (const auto& message : selected.value())
            ids.append(message->messageId);
        return ids;
    });
    canCopy.setBinding([this] { return !copyableText(selected).isEmpty(); });
    canAsk.setBinding([this] {
        const auto& chosen = selected.value();
        return !chosen.empty() &&
               std::ranges::all_of(chosen, [](const SharedMessage& message) { return canAskVyn(*message); });
    });
    canForward.setBinding([this] {
        return std::ranges::all_of(selected.value(),
                                   [](const SharedMessage& message) { return ::canForward(*message); });
    });
    canKeep.setBinding([this] {
        const auto& chosen = selected.value();
        if (chosen.empty())
            return false;
        const auto& saves = conversation->session.get<SavedMessages>();
        return !saves.busy && !saves.unavailable &&
               std::ranges::all_of(chosen,
                                   [](const SharedMessage& message) { return canSaveLocally(*message); });
    });
    files.setBinding([this] { return int(exports().size()); });
    saved.setBinding([this] { return folder.saved.value(); });
}

QString SelectedMessagesModel::copyableText(std::vector<SharedMessage> messages) {
    std::erase_if(messages, [](const SharedMessage& message) { return !selectable(*message); });
    std::ranges::stable_sort(messages, {}, [](const SharedMessage& message) { return message->sequenceId; });
    QStringList texts;
    for (const auto& message : messages)
        if (const auto text = bubbleText(*message); !text.isEmpty())
            texts.append(text);
    return texts.join("\n\n");
}

void SelectedMessagesModel::copy() {
    const auto text = copyableText(selected);
    if (text.isEmpty())
        return;
    Clipboard().copy(text);
    selection->end();
}

void SelectedMessagesModel::saveCopies() {
    if (canKeep)
        scope.start(keepMessages());
}

Task<> SelectedMessagesModel::keepMessages() {
    const auto began = selection->chosen.value();
    std::vector<ChatMessage> list;
    for (const auto& message : selected.value())
        list.push_back(*message);
    if (co_await conversation->session.get<SavedMessages>().save(std::move(list),
                                                                 conversation->shared_from_this()))
        end(began);
}

std::vector<FolderSave::File> SelectedMessagesModel::exports() const {
    auto& media = conversation->get<MediaCache>();
    std::vector<FolderSave::File> files;
    for (const auto& message : selected.value()) {
        const auto attachments = message->content.attachments();
        for (size_t index = 0; index < attachments.size(); ++index) {
            const auto& part = attachments[index];
            if (!part.stickerId && media.source(part))
                files.push_back(
                    {.id = QStringLiteral("%1/%2").arg(message->messageId).arg(index),
                     .name = saveName(part),
                     .get = [&media, part] { return media.exportFile(part); },
                     .didSave = [&media, part](const QString& copy) { media.recordSave(part, copy); }});
        }
    }
    return files;
}

void SelectedMessagesModel::save() {
    if (!savingFiles)
        savingFiles = scope.start(saveFiles());
}

void SelectedMessagesModel::stopSaving() {
    savingFiles.reset();
    saving = false;
}

Task<> SelectedMessagesModel::saveFiles() {
    const auto chat = conversation->shared_from_this();
    auto& error = chat->get<MessageActions>().error;
    try {
        const auto chosen = co_await chooseFiles(
            {.kind = FileChoice::Kind::folder, .title = tr("Save files"), .button = tr("Save here")});
        if (chosen.isEmpty())
            co_return;
        const auto began = selection->chosen.value();
        const auto list = exports();
        saving = true;
        const auto outcome = co_await folder.save(list, chosen.front().toLocalFile(), [chat] {
            return chat->session.token() && !chat->accessDenied;
        });
        saving = false;
        if (outcome.isComplete)
            end(began);
        else
            error = tr("Saved %1 of %2 files. %3")
                        .arg(QString::number(saved), QString::number(list.size()),
                             outcome.error.isEmpty() ? tr("The chat is unavailable.") : outcome.error);
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
}

void SelectedMessagesModel::remove() {
    if (deleting || selected.value().empty())
        return;
    deleting = true;
    scope.start(removeMessages());
}

Task<> SelectedMessagesModel::removeMessages() {
    const auto began = selection->chosen.value();
    const bool complete = co_await conversation->get<SelectionRemoval>().begin(selected);
    deleting = false;
    if (complete)
        end(began);
}

void SelectedMessagesModel::end(const MessageSelection::Chosen& chosen) {
    if (selection->chosen.value() == chosen)
        selection->end();
}

#include "moc_SelectedMessagesModel.cpp"
