import QtQuick
import Vyn

/// A file on its way.
Rectangle {
    id: row

    required property string name
    /// The path of a picture to show; empty for another file.
    required property string picture
    required property ChatTheme theme
    /// The most that it may be wide.
    required property int widest

    width: Math.min(label.x + Math.ceil(label.implicitWidth) + Theme.space12, widest)
    height: 52
    radius: Theme.bubbleRadius
    color: theme.sent
    Accessible.role: Accessible.Graphic
    Accessible.name: name

    LoadedPicture {
        id: thumbnail

        x: Theme.space8
        y: Theme.space8
        width: 36
        height: 36
        radius: 7
        file: row.picture
    }

    Icon {
        anchors.centerIn: thumbnail
        visible: !thumbnail.loaded
        size: 20
        name: row.picture ? "photo" : "doc.fill"
        color: row.theme.sentText
    }

    Label {
        id: label

        x: 52
        width: row.width - x - Theme.space12
        anchors.verticalCenter: parent.verticalCenter
        color: row.theme.sentText
        elide: Text.ElideMiddle
        text: row.name
        Accessible.ignored: true
    }
}
