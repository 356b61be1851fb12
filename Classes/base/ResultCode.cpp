/*
 * Tells whether a status code means success and finds the text that belongs to it.
 */
#include "base/ResultCode.h"

#include <array>

#include "base/GlobalFunction.h"

bool GlobalFunction::isMsgSuccess(int code) { return code == ResultCode::kSuccess; }

std::string GlobalFunction::getMsgCode(int code) {
    constexpr int kFirst = 998;
    constexpr const char* kUnknown = "未知错误";
    // The position is the code minus 998: 1000 takes entry 2, 1024 entry 26. The five kUnknown
    // entries stand for 1025 to 1029 and keep the last two texts at 1030 and 1031, so a new text
    // must go to the place of its code.
    static constexpr std::array kTexts{
        "数据发送失败",
        "连接超时",
        "成功",
        "IP被限制",
        "设备已注册",
        "游戏帐号不存在",
        "身份认证失败",
        "帐号状态为锁定",
        "帐号已登录",
        "会话无效",
        "数据解析错误",
        "服务器与客户端数据不一致",
        "抱歉，没有找到您的小伙伴。",
        "角色昵称已占用",
        "客户端版本不支持",
        "会话申请失败,请稍后重试",
        "服务器维护中",
        "游戏角色状态为锁定",
        "充值失败",
        "已提交过请求",
        "擂主已换人啦,请退出界面重新加载",
        "兑换码无效",
        "兑换码已使用",
        "兑换码已过期",
        "兑换码未到使用期",
        "已使用该类兑换码",
        "重复登陆",
        kUnknown,
        kUnknown,
        kUnknown,
        kUnknown,
        kUnknown,
        "小伙伴已爆满了",
        "对方小伙伴已爆满了",
    };
    const bool known = code >= kFirst && code < kFirst + static_cast<int>(kTexts.size());
    return known ? kTexts[code - kFirst] : kUnknown;
}
