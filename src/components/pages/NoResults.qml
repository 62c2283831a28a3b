import QtQuick
import Vyn

/// Shown when a search has found nothing.
EmptyState {
    required property string search

    icon: "magnifyingglass"
    title: qsTr("No results for “%1”").arg(search)
    description: qsTr("Check the spelling or try a new search.")
}
