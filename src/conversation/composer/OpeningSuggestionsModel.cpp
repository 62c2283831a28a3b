#include "OpeningSuggestionsModel.h"

#include "OpeningSuggestions.h"

void OpeningSuggestionsModel::begin() {
    texts.setBinding([this] { return conversation->get<OpeningSuggestions>().texts(); });
}

bool OpeningSuggestionsModel::send(const QString& text) {
    return conversation->get<OpeningSuggestions>().send(text);
}

#include "moc_OpeningSuggestionsModel.cpp"
