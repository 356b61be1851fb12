#pragma once

#include <cstdint>
#include <memory>
#include <string>

/// What a distribution channel offers the game.
class SDKInterface {
public:
    virtual ~SDKInterface() = default;
    virtual void init() = 0;
    virtual void login() = 0;
    virtual void logout() = 0;
    virtual void showCenter() = 0;
    virtual int loginState() = 0;
    virtual void closeLogin() = 0;
    virtual void setLogingState(bool loggingIn) = 0;
    virtual void exchangeGoods(int price, std::uint64_t orderId, const std::string& product, std::uint64_t roleId,
                               int zoneCode, const std::string& roleName, int roleLevel) = 0;
    virtual void notifyZone(const std::string& zoneName, std::uint64_t roleId, const std::string& roleName) = 0;
    virtual void submitLoginGameRoleData(std::uint64_t roleId, const std::string& roleName, int roleLevel, int zoneCode,
                                         const std::string& zoneName) = 0;
};

/// The channel as the screens see it; none of them knows which one it is. Without a channel nothing happens.
class PlatFormSdk {
public:
    static PlatFormSdk* getInstance();
    explicit PlatFormSdk(std::unique_ptr<SDKInterface> sdk) : sdk_(std::move(sdk)) { init(); }

    void init() {
        if (sdk_) sdk_->init();
    }

    /// Opens the channel's log-in. The outcome comes as the notification `news::kChannelLogin`.
    void login() {
        if (sdk_) sdk_->login();
    }
    void logout() {
        if (sdk_) sdk_->logout();
    }
    void showCenter() {
        if (sdk_) sdk_->showCenter();
    }
    int loginState() { return sdk_ ? sdk_->loginState() : 0; }
    /// The log-in can't go on: asks the player to start the game again.
    void closeLogin() {
        if (sdk_) sdk_->closeLogin();
    }
    void setLogingState(bool loggingIn) {
        if (sdk_) sdk_->setLogingState(loggingIn);
    }

    /// Starts a payment; the game server tells when it is made. `price` in yuan.
    void exchangeGoods(int price, std::uint64_t orderId, const std::string& product, std::uint64_t roleId, int zoneCode,
                       const std::string& roleName, int roleLevel) {
        if (sdk_) sdk_->exchangeGoods(price, orderId, product, roleId, zoneCode, roleName, roleLevel);
    }
    void notifyZone(const std::string& zoneName, std::uint64_t roleId, const std::string& roleName) {
        if (sdk_) sdk_->notifyZone(zoneName, roleId, roleName);
    }
    void submitLoginGameRoleData(std::uint64_t roleId, const std::string& roleName, int roleLevel, int zoneCode,
                                 const std::string& zoneName) {
        if (sdk_) sdk_->submitLoginGameRoleData(roleId, roleName, roleLevel, zoneCode, zoneName);
    }

private:
    std::unique_ptr<SDKInterface> sdk_;
};
