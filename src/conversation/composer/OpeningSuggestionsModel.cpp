#include "OpeningSuggestionsModel.h"

#include "OpeningSuggestions.h"

void OpeningSuggestionsModel::begin() {
    texts.setBinding([this] { return room->get<OpeningSuggestions>().texts(); });
}

bool OpeningSuggestionsModel::send(const QString& text) {
    return room->get<OpeningSuggestions>().send(text);
}

#include "moc_OpeningSuggestionsModel.cpp"
