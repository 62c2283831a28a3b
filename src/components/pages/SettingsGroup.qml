import QtQuick
import Vyn

/// A card of settings under its heading.
Column {
    id: group

    property string title
    default property alias rows: card.rows
    /// Set this to false on a sheet.
    property alias shadow: card.shadow

    width: parent ? parent.width : implicitWidth
    spacing: 13

    Label {
        width: parent.width
        visible: text !== ""
        style: Label.Title3
        wrapMode: Text.Wrap
        text: group.title
        Accessible.role: Accessible.Heading
    }

    DetailCard {
        id: card
    }
}
