#include "uiLogin/sceneHome/generals/GeneralItemWidget.h"

void GeneralItemWidget::bofangDonghua(int, int, int) {}
