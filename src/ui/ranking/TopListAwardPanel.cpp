#include "ui/ranking/TopListAwardPanel.h"

#include "panel/ToplistScoreAwardSelectPanel.h"
#include "panel/ToplistScoreRulePanel.h"
#include "text/TopListAwardPanel.h"
#include "ui/ranking/Footer.h"

namespace text = texts::TopListAwardPanel;

void TopListAwardPanel::build() {
    frame(text::title(), {.innerAt = {480, 295}});
    picture({480, 292}, "pic/paihangbangjiangli.png", {.z = 2, .fit = {540, 300}});
    label({330, 458}, text::rank(), {.size = 24, .font = FN_HAIBAO});
    label({630, 458}, text::award(), {.size = 24, .font = FN_HAIBAO});
    label({480, 127}, text::sentByItself(), {.size = 18, .color = kRed});
    footer(*this, text::tip(), text::hint());
    button({612, 69}, Look::Blue, text::scoreRules(), [] { panel::ToplistScoreRulePanel::open(); });
    button({726, 69}, Look::Blue, text::scoreAwards(), [] { panel::ToplistScoreAwardSelectPanel::open(); });
}
