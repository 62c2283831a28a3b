import QtQuick
import Vyn

/// The list of saved posts, with the selected one beside it.
FocusScope {
    id: page

    required property ChatStore store

    SavedPosts {
        id: saves

        store: page.store
        query: search.written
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
            results: list.rows
            Keys.onDownPressed: list.enter()
        }

        RowList {
            id: list

            anchors.top: search.bottom
            anchors.topMargin: Theme.space8
            anchors.bottom: parent.bottom
            x: Theme.space10
            width: parent.width - 2 * x
            spacing: Theme.space6
            rows.bottomMargin: Theme.space10
            model: saves.rows
            selected: saves.current
            onMoved: row => saves.step(row - saves.current)
            Accessible.name: qsTr("Saved posts")

            delegate: SavedPostRow {
                chosen: post === saves.shown
                onClicked: {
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
                    onClicked: {
                        if (visualFocus)
                            list.takeOver();
                        saves.load();
                    }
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

        /// When a post is removed, its view is deleted together with the button that has the focus.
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

        // Create a new view for each post.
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

    SplitHandle {
        id: grip

        minimum: 210
        first: 255
        maximum: Math.min(330, page.width - 300)
    }
}
