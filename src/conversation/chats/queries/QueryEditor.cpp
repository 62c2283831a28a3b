#include "QueryEditor.h"

QueryEditor::QueryEditor() {
    text.setBinding([this] { return query.value().text; });
    kind.setBinding([this] { return int(query.value().kind); });
    filtered.setBinding([this] { return query.value().filters.active(); });
}

QStringList QueryEditor::kinds() {
    return {tr("All"), tr("Text"), tr("Photos"), tr("Videos"), tr("Voice"), tr("Files")};
}

void QueryEditor::restore(const SearchPlace& place) {
    opened = place.opened;
    row = place.row;
    query = place.query;
}

void QueryEditor::open(const QString& hit, int row) {
    opened = hit;
    this->row = row;
}

void QueryEditor::setText(const QString& text) {
    change([&](HistoryQuery& query) { query.text = text; });
}

void QueryEditor::setKind(int kind) {
    change([&](HistoryQuery& query) { query.kind = HistoryQuery::Kind(kind); });
}

#include "moc_QueryEditor.cpp"
