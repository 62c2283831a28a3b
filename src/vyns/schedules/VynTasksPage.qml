import QtQuick
import Vyn

/// The page of an agent's scheduled tasks, in the cloud and on this computer.
DetailPage {
    id: page

    required property ChatStore store
    required property VynInfoModel info
    readonly property VynSchedules tasks: model.tasks

    title: qsTr("Scheduled Tasks")

    VynSchedulesModel {
        id: model

        info: page.info
    }

    RowList {
        id: list

        anchors.fill: parent
        spacing: 0
        rows.bottomMargin: Theme.space12
        model: page.tasks.rows
        Accessible.name: page.title
        rows.section.property: "local"
        rows.section.delegate: Label {
            required property bool section

            x: 22
            bottomPadding: Theme.space8
            style: Label.Headline
            text: section ? qsTr("This computer") : qsTr("Cloud")
            Accessible.role: Accessible.Heading
        }

        delegate: VynTaskRow {
            x: 18
            width: list.width - 2 * x
            tasks: page.tasks
            onTimeWanted: editor.make(page, { task: task, clock: clock }).open()
        }

        footer: Column {
            x: 18
            width: list.width - 2 * x
            spacing: Theme.space16

            Label {
                width: parent.width
                visible: page.tasks.elsewhere
                color: Theme.secondary
                wrapMode: Text.Wrap
                text: qsTr("Local tasks are on another computer.")
            }

            Spinner {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: page.tasks.loading
            }

            FailureRow {
                visible: !page.tasks.loading && message !== ""
                message: page.tasks.error
                onRetried: model.load()
            }

            Label {
                width: parent.width
                topPadding: 24
                visible: !page.tasks.loading && page.tasks.error === "" && !page.tasks.elsewhere && list.count === 0
                horizontalAlignment: Text.AlignHCenter
                color: Theme.secondary
                text: qsTr("No scheduled tasks")
            }
        }
    }

    PopupFactory {
        id: editor

        ScheduleTimeEditor {
            property string task

            onSaved: time => page.tasks.reschedule(task, time)
        }
    }
}
