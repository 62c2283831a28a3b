import QtQuick
import Vyn

/// Previews local files, one at a time. The arrow keys switch between them. The files have to be the
/// program's own copies.
Sheet {
    id: sheet

    /// The paths of the files.
    required property var files
    required property int index
    readonly property bool paged: files.length > 1
    /// Whether the files can be opened in other programs. Set this to false if the copies are deleted when
    /// the sheet closes.
    property bool opens: true

    /// The current file, even when other files are added or removed.
    property string file

    function turn(step: int) {
        index = Math.max(0, Math.min(files.length - 1, index + step));
    }

    onIndexChanged: file = files?.[index] ?? ""
    onFilesChanged: {
        const place = file === "" ? index : files.indexOf(file);
        if (files[place])
            index = place;
        else
            close();
    }
    Component.onCompleted: file = files[index] ?? ""
    implicitWidth: 760
    implicitHeight: 560
    padding: Theme.space16
    topPadding: Theme.space12
    mainButton: null

    PreviewedFile {
        id: shown

        path: sheet.file
    }

    contentItem: FocusScope {
        focus: true
        Keys.onLeftPressed: sheet.turn(-1)
        Keys.onRightPressed: sheet.turn(1)
        Keys.onSpacePressed: sheet.close()

        Label {
            anchors.left: parent.left
            anchors.right: buttons.left
            anchors.rightMargin: Theme.space12
            anchors.verticalCenter: buttons.verticalCenter
            style: Label.Headline
            elide: Text.ElideMiddle
            text: shown.name
            Accessible.role: Accessible.Heading
        }

        Row {
            id: buttons

            anchors.right: parent.right
            spacing: Theme.space4

            FixedWidthNumber {
                anchors.verticalCenter: parent.verticalCenter
                visible: sheet.paged
                color: Theme.secondary
                text: qsTr("%1 of %2").arg(sheet.index + 1).arg(sheet.files.length)
            }

            RoundButton {
                glass: false
                visible: sheet.paged
                enabled: sheet.index > 0
                icon.name: "chevron.left"
                text: qsTr("Previous")
                onClicked: sheet.turn(-1)
            }

            RoundButton {
                glass: false
                visible: sheet.paged
                enabled: sheet.index < sheet.files.length - 1
                icon.name: "chevron.right"
                text: qsTr("Next")
                onClicked: sheet.turn(1)
            }

            Button {
                anchors.verticalCenter: parent.verticalCenter
                visible: sheet.opens
                text: qsTr("Open")
                onClicked: shown.open()
            }

            RoundButton {
                glass: false
                icon.name: "xmark"
                icon.width: 15
                text: qsTr("Close")
                onClicked: sheet.close()
            }
        }

        Item {
            id: area

            anchors.top: buttons.bottom
            anchors.topMargin: Theme.space12
            anchors.bottom: problem.top
            width: parent.width

            Loader {
                anchors.fill: parent
                sourceComponent: [null, picture, video, sound, writing, pages, other][shown.kind]
            }
        }

        FailureText {
            id: problem

            anchors.bottom: parent.bottom
            width: parent.width
            height: (implicitHeight + Theme.space8) * (text !== "")
            verticalAlignment: Text.AlignBottom
            style: Label.Callout
            text: shown.opening.error
        }
    }

    Component {
        id: picture

        Item {
            LoadedPicture {
                readonly property real fitted: Math.min(1, parent.width / Math.max(shown.size.width, 1), parent.height / Math.max(shown.size.height, 1))

                anchors.centerIn: parent
                width: Math.round(shown.size.width * fitted)
                height: Math.round(shown.size.height * fitted)
                moves: true
                hasBackground: true
                file: sheet.file
                Accessible.role: Accessible.Graphic
                Accessible.name: qsTr("Photo")
            }
        }
    }

    Component {
        id: video

        VideoPlayer {
            file: sheet.file
        }
    }

    Component {
        id: sound

        Item {
            SoundPlayer {
                anchors.centerIn: parent
                width: Math.min(parent.width, 440)
                file: sheet.file
            }
        }
    }

    Component {
        id: writing

        Flickable {
            clip: true
            contentHeight: content.height
            boundsBehavior: Flickable.StopAtBounds
            ScrollBar.vertical: ScrollBar {}

            SelectableText {
                id: content

                width: parent.width
                style: Label.Code
                text: shown.text
            }
        }
    }

    Component {
        id: pages

        PdfView {
            file: sheet.file
            instead: other
        }
    }

    Component {
        id: other

        Item {
            Column {
                anchors.centerIn: parent
                width: parent.width
                spacing: Theme.space10

                FileIcon {
                    anchors.horizontalCenter: parent.horizontalCenter
                    size: 48
                    color: Theme.secondary
                    fileName: shown.name
                }

                Label {
                    width: parent.width
                    horizontalAlignment: Text.AlignHCenter
                    elide: Text.ElideMiddle
                    text: shown.name
                }

                Label {
                    anchors.horizontalCenter: parent.horizontalCenter
                    style: Label.Callout
                    color: Theme.secondary
                    text: shown.amount
                }
            }
        }
    }
}
