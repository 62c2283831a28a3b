#include "OpeningSuggestionsModel.h"

#include "OpeningSuggestions.h"

OpeningSuggestionsModel::OpeningSuggestionsModel() {
    texts.setBinding(
        [this] { return room.value() ? room->get<OpeningSuggestions>().texts() : QStringList(); });
}

bool OpeningSuggestionsModel::send(const QString& text) {
    return room->get<OpeningSuggestions>().send(text);
}

#include "moc_OpeningSuggestionsModel.cpp"
