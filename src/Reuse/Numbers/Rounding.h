// The two decimal roundings of the expression language.
#pragma once

namespace ZRReuse {

double Round45(double value, int places);   // halves upwards: -2.5 is -2
double Round465(double value, int places);  // halves to the even digit; two digits decide

}  // namespace ZRReuse
