#include "FileDrag.h"
#include "ViewTest.h"

#include "Awaiting.h"

using FileDragTest = ViewTest;

namespace {

class SlowFile final : public WindowFile {
public:
    bool isAccepted(QObject*) const override { return false; }
    void receive(QObject*) override {}

    const SharedPromise<QString> path;
    int loads = 0;

private:
    Task<QString> exported() override {
        ++loads;
        co_return co_await path;
    }
};

} // namespace

TEST(WindowFile, ContinuesLoadingAfterACancelledDrag) {
    const auto file = std::make_shared<SlowFile>();
    QString taken;
    const auto drag = [&]() -> Task<> { taken = co_await file->load(); };
    {
        TaskScope first;
        first.start(drag());
        runReadyTasks();
    }
    TaskScope second;
    second.start(drag());
    runReadyTasks();
    file->path.resolve("/plan.pdf");
    runReadyTasks();
    EXPECT_EQ(taken, "/plan.pdf");
    EXPECT_EQ(file->loads, 1);
    // The file is loaded again, because it may have been deleted since.
    second.start(drag());
    runReadyTasks();
    EXPECT_EQ(file->loads, 2);
}

TEST_F(FileDragTest, DoesNotDragFromBelowASheet) {
    show(uR"(
        Item {
            property alias page: page
            width: 500
            height: 400
            Item { objectName: "below"; anchors.fill: parent }
            Sheet {
                id: page
                Item { objectName: "above"; implicitWidth: 100; implicitHeight: 100 }
            }
        })"_qs);
    auto* const view = window.contentItem()->childItems().constFirst();
    auto* const below = view->findChild<QQuickItem*>("below");
    auto* const above = view->findChild<QQuickItem*>("above");
    auto* const page = view->property("page").value<QObject*>();
    EXPECT_FALSE(FileDrag::isCovered(below));

    QMetaObject::invokeMethod(page, "open");
    EVENTUALLY(FileDrag::isCovered(below));
    EXPECT_FALSE(FileDrag::isCovered(above));
    QMetaObject::invokeMethod(page, "close");
    EVENTUALLY(!FileDrag::isCovered(below));
}
