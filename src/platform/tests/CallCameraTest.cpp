#include "CallCamera.h"

#include "Awaiting.h"
#include "CameraFormat.h"
#include "MediaDevices.h"

#include <QSignalSpy>

class CallCameraTest : public testing::Test {
protected:
    ~CallCameraTest() override { MediaDevices::current() = {}; }
    static void use(const QByteArray& camera) { MediaDevices::current().camera = camera; }
};

TEST_F(CallCameraTest, ProvidesPicturesUntilItIsLost) {
    use("videotestsrc is-live=true num-buffers=20");
    const auto devices = await(CallCamera::devices());
    ASSERT_EQ(devices.size(), 1U);
    CallCamera camera;
    QSignalSpy lost(&camera, &CallCamera::disconnected);
    EXPECT_EQ(await(camera.start(devices.front().id)), devices.front().id);
    EXPECT_FALSE(camera.picture().isNull());
    EXPECT_EQ(lost.size(), 0);
    EVENTUALLY(lost.size() == 1);
}

TEST_F(CallCameraTest, StartsOnlyTheRequestedCamera) {
    use("videotestsrc is-live=true");
    EXPECT_THROW(await(CallCamera().start(QStringLiteral("unplugged"))), CallCamera::Failed);
    use("v4l2src device=/nowhere");
    EXPECT_THROW(await(CallCamera().start({})), CallCamera::Failed);
    // No camera of this computer has this id.
    use({});
    EXPECT_THROW(await(CallCamera().start(QStringLiteral("unplugged"))), CallCamera::Failed);
}

TEST_F(CallCameraTest, CanBeStoppedDuringItsStart) {
    use("videotestsrc is-live=true");
    CallCamera camera;
    QSignalSpy lost(&camera, &CallCamera::disconnected);
    TaskScope scope;
    bool failed = false;
    scope.start([&]() -> Task<> {
        try {
            co_await camera.start({});
        } catch (const CallCamera::Failed&) {
            failed = true;
        }
    });
    runReadyTasks();
    camera.stop();
    EVENTUALLY(failed);
    EXPECT_EQ(lost.size(), 0);
}

TEST_F(CallCameraTest, ChoosesTheFormatClosestTo720p) {
    const struct {
        const char* offered;
        const char* taken;
    } cameras[] = {
        {"video/x-raw,width=640,height=480,framerate=30/1;video/x-raw,width=1280,height=720,framerate=30/1;"
         "video/x-raw,width=1920,height=1080,framerate=30/1",
         "video/x-raw,width=1280,height=720,framerate=30/1"},
        {"video/x-raw,width=1920,height=1080,framerate=30/1;video/x-raw,width=960,height=540,framerate=30/1",
         "video/x-raw,width=960,height=540,framerate=30/1"},
        // Compressed pictures have a higher frame rate.
        {"video/x-raw,width=1280,height=720,framerate={5/1,10/1};"
         "image/jpeg,width=1280,height=720,framerate={15/1,30/1,60/1}",
         "image/jpeg,width=1280,height=720,framerate=30/1"},
        {"video/x-raw,width=1280,height=720,framerate=[1/1,60/1]",
         "video/x-raw,width=1280,height=720,framerate=30/1"},
        {"video/x-raw,width=1280,height=720,framerate=[1/1,24/1]",
         "video/x-raw,width=1280,height=720,framerate=24/1"},
        {"video/x-raw,width=1280,height=720,framerate=[50/1,60/1]", ""},
        {"video/x-h264,width=1280,height=720,framerate=30/1", ""},
        {"nonsense,", ""},
    };
    for (const auto& camera : cameras)
        EXPECT_EQ(formatForCall(camera.offered), camera.taken) << camera.offered;
}
