import QtQuick
import QtQuick.Templates as T
import Vyn

/// The saved posts: a list at the left, and the one that is chosen in it whole beside it.
FocusScope {
    id: page

    required property ChatStore store

    SavedPosts {
        id: saves

        store: page.store
        query: search.text
    }

    Rectangle {
        width: grip.paneWidth
        height: parent.height
        color: Theme.sidebar

        SavesSearch {
            id: search

            x: Theme.space12
            y: Theme.space12
            width: parent.width - 2 * x
            focus: true
            results: list
            Keys.onDownPressed: list.forceActiveFocus(Qt.TabFocusReason)
        }

        ListView {
            id: list

            /// The keyboard moves the choice.
            property bool keyed: true

            function step(rows: int) {
                keyed = true;
                saves.step(rows);
            }

            anchors.top: search.bottom
            anchors.topMargin: Theme.space8
            anchors.bottom: parent.bottom
            x: Theme.space10
            width: parent.width - 2 * x
            activeFocusOnTab: true
            bottomMargin: Theme.space10
            spacing: Theme.space6
            clip: true
            boundsBehavior: Flickable.StopAtBounds
            keyNavigationEnabled: false
            highlightMoveDuration: 0
            model: saves.rows
            currentIndex: saves.current
            Accessible.role: Accessible.List
            Accessible.name: qsTr("Saved posts")
            Keys.onUpPressed: step(-1)
            Keys.onDownPressed: step(1)

            T.ScrollBar.vertical: ScrollBar {}

            delegate: SavedPostRow {
                width: list.width
                chosen: post === saves.shown
                focused: list.activeFocus && list.keyed && chosen
                onClicked: {
                    list.keyed = false;
                    list.forceActiveFocus(Qt.MouseFocusReason);
                    saves.selected = post;
                }
            }

            footer: Item {
                width: list.width
                height: 46

                Spinner {
                    anchors.centerIn: parent
                    visible: saves.loading
                }

                FailureRow {
                    message: !saves.loading && saves.failed ? qsTr("Couldn’t load posts.") : ""
                    onRetried: saves.load()
                }

                Button {
                    anchors.centerIn: parent
                    height: 26
                    visible: !saves.loading && !saves.failed && saves.more
                    text: qsTr("Load more")
                    onClicked: saves.load()
                }

                Label {
                    anchors.centerIn: parent
                    visible: !saves.loading && !saves.failed && !saves.more && !saves.empty && saves.rows.count === 0
                    color: Theme.secondary
                    text: qsTr("No matches")
                }
            }
        }

        Separator {
            anchors.right: parent.right
            height: parent.height
            upright: true
        }
    }

    FocusScope {
        id: detail

        /// The post goes, with the button that has removed it.
        readonly property bool isEmpty: saves.shown === ""

        x: grip.paneWidth
        width: parent.width - x
        height: parent.height
        onIsEmptyChanged: isEmpty && activeFocus && list.forceActiveFocus(Qt.TabFocusReason)

        EmptyState {
            anchors.centerIn: parent
            visible: saves.shown === ""
            icon: VynIcon.saves
            title: saves.empty ? qsTr("No saved posts") : qsTr("Select a post")
        }

        // Each post has a view of its own.
        Repeater {
            model: saves.shown === "" ? [] : [saves.shown]

            SavedPostDetail {
                required property string modelData

                anchors.fill: parent
                store: page.store
                post: modelData
            }
        }
    }

    PaneGrip {
        id: grip

        least: 210
        first: 255
        most: Math.min(330, page.width - 300)
    }
}
