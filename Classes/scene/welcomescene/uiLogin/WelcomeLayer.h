#pragma once

#include <string>

#include "engine/node/Layer.h"

/// The splash, at the start and after every log-out: connects to the login server, shows the banner and the logo, then
/// hands over to the update window.
class WelcomeLayer : public engine::Layer {
public:
    static engine::Ref<engine::Scene> scene();
    static engine::Ref<WelcomeLayer> create();
    virtual void showlogon();

protected:
    void onEntered() override;

private:
    void showBackground();
    using Callback = void (WelcomeLayer::*)(engine::Node* picture);
    /// Shows a picture, lets it fade and calls back. Does nothing without the file; a damaged one is skipped.
    void createAction(Callback callback, const std::string& file, float seconds);
    void doAffterShowBaner(engine::Node* picture);
    void doAffterShowLogo(engine::Node* picture);
    void showLoginLayer();
};
