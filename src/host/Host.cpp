#include "host/Host.h"

#include "host/Payments.h"

Host host;
HostAnswers hostAnswers;

void PaymentAnswer::operator()(int64_t order, bool paid) const {
    if (paid) payments::paid(order);
    HostAnswer::operator()(order, paid);
}
