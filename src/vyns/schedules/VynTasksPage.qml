import QtQuick
import Vyn

/// What an agent does at set times, in the cloud and on this computer.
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

    PageColumn {
        inset: 18
        topPadding: 0
        bottomPadding: 12
        spacing: 16

        VynTaskGroup {
            title: qsTr("Cloud")
            tasks: page.tasks
            rows: page.tasks.cloudRows
            onTimeWanted: (task, clock) => editor.createObject(page, { task: task, clock: clock }).open()
        }

        VynTaskGroup {
            title: qsTr("This computer")
            tasks: page.tasks
            rows: page.tasks.localRows
            local: true
        }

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
            visible: !page.tasks.loading && page.tasks.error === "" && !page.tasks.elsewhere && page.tasks.cloudRows.count === 0 && page.tasks.localRows.count === 0
            horizontalAlignment: Text.AlignHCenter
            color: Theme.secondary
            text: qsTr("No scheduled tasks")
        }
    }

    Component {
        id: editor

        ScheduleTimeEditor {
            property string task

            onSaved: time => page.tasks.reschedule(task, time)
            onClosed: destroy()
        }
    }
}
