#pragma once

#include <string>

#include "engine/io/AssetManager.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// Asks the update server for news before the login. A new client is left to the browser; a package of resources is
/// downloaded here, then it asks again, until there is nothing new and the login screen opens.
class UpdateEngine : public UIModelLayer, public engine::AssetManagerDelegate {
public:
    static engine::Ref<UpdateEngine> create();

    void onError(int code) override;
    void onProgress(int percent, int downloaded, int total) override;
    void onSuccess() override;

protected:
    /// A question that was closed unanswered leaves nothing else to do; a touch brings it back.
    bool onTouchBegan(const engine::Touch& touch) override;
    /// A tap beside the bar doesn't end the download.
    void onTouchEnded(const engine::Touch&) override {}

private:
    bool init();
    bool myCheckUpdate();
    void getClientRequest(const std::string& response);
    void ask(const std::string& question, const engine::Widget::TouchHandler& onOk);
    void offerPackage(std::int64_t bytes);
    void loadJson();
    void createLogin();

    // The OK buttons of the questions.
    void updataVersion(engine::Widget* sender, engine::TouchCode code);
    void upgrade(engine::Widget* sender, engine::TouchCode code);
    void reset(engine::Widget* sender, engine::TouchCode code);

    engine::AssetManager* getAssetManager();
    void initDownloadDir();
    /// Ends a download: the setting "version" names what is installed.
    void takeInstalledVersion();

    std::string downloadFolder_;
    std::string packageAddress_;  // or that of the new client
    std::string versionAddress_;
    engine::Ref<engine::AssetManager> assets_;
    std::function<void()> askAgain_;  // while a question has had no OK
    int retries_ = 0;
};
